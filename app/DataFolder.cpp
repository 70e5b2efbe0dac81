#include "app/DataFolder.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

#include "engine/Files.h"

namespace Game {

bool TakeDataFolder() {
  const auto file = Vesko::Files::PersistentFolder() / "in-use";
  const int opened = ::open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
  if (opened < 0) return true;  // nothing can be stored there, and each write says so
  if (::flock(opened, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return true;  // it stays open
  ::close(opened);
  return false;
}

}  // namespace Game
