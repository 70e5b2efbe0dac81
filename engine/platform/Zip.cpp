/*
 * Packs files into a new zip archive, replacing an old one, and logs the reason when that fails.
 * Entries are named by file name alone, without folders, so two files of the same name make the
 * whole call fail.
 */
#include <zip.h>

#include "engine/Files.h"
#include "engine/Log.h"

namespace Vesko::Files {

bool WriteZip(const Path& archive, std::span<const Path> files) {
  const auto fail = [&](const std::string& reason) {
    Log::Error("{}: cannot be written: {}", archive.string(), reason);
    return false;
  };
  int code = 0;
  zip_t* zip = zip_open(archive.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &code);
  if (!zip) {
    zip_error_t error;
    zip_error_init_with_code(&error, code);
    const std::string reason = zip_error_strerror(&error);
    zip_error_fini(&error);
    return fail(reason);
  }
  for (const Path& file : files) {
    zip_source_t* source = zip_source_file(zip, file.c_str(), 0, -1);
    if (source && zip_file_add(zip, file.filename().c_str(), source, ZIP_FL_ENC_UTF_8) >= 0) continue;
    // The text belongs to the archive, so it is copied before the discard.
    const std::string reason = file.string() + ": " + zip_strerror(zip);
    // The archive owns a source only once it has been added.
    if (source) zip_source_free(source);
    zip_discard(zip);
    return fail(reason);
  }
  if (zip_close(zip) == 0) return true;  // only now are the files read, and the archive renamed into place
  const std::string reason = zip_strerror(zip);
  zip_discard(zip);
  return fail(reason);
}

}  // namespace Vesko::Files
