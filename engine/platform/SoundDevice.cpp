/*
 * Reads Ogg Vorbis files into clips of one channel and opens the SDL audio device that plays the
 * mix. OggFile holds the file open while it is read and closes it even when reading throws. Once
 * the device runs, SDL calls Mix from its own thread until the device is paused or closed.
 */
#include <SDL.h>
#include <vorbis/vorbisfile.h>

#include <stdexcept>

#include "engine/Log.h"
#include "engine/platform/Mixer.h"

namespace Vesko::Mixer {

namespace {

SDL_AudioDeviceID device = 0;

class OggFile {
 public:
  explicit OggFile(const Files::Path& path) : path(path) {
    if (ov_fopen(path.c_str(), &file) != 0) throw std::runtime_error(path.string() + ": is no sound in Ogg Vorbis");
  }
  ~OggFile() { ov_clear(&file); }
  OggFile(const OggFile&) = delete;

  int Rate() { return static_cast<int>(ov_info(&file, -1)->rate); }
  // The library reports a failure as a negative number, which would turn into a huge size.
  std::size_t Length() { return static_cast<std::size_t>(std::max<ogg_int64_t>(ov_pcm_total(&file, -1), 0)); }

  std::vector<float> Samples() {
    std::vector<float> samples;
    samples.reserve(Length());
    float** channels = nullptr;
    int section = 0;
    // Counts samples of each channel; 0 is the end of the file.
    while (const long count = ov_read_float(&file, &channels, 4096, &section)) {
      if (count < 0) throw std::runtime_error(path.string() + ": the sound is damaged");
      // Asked for each block, as a file may chain streams with different channels. A stereo pair
      // of 0.4 and 0.2 becomes 0.3.
      const int channelCount = ov_info(&file, -1)->channels;
      for (long i = 0; i < count; ++i) {
        float sum = 0;
        for (int channel = 0; channel < channelCount; ++channel) sum += channels[channel][i];
        samples.push_back(sum / static_cast<float>(channelCount));
      }
    }
    return samples;
  }

 private:
  const Files::Path path;
  OggVorbis_File file{};
};

}  // namespace

std::shared_ptr<const Clip> ReadClip(const Files::Path& ogg) {
  OggFile file(ogg);
  return std::make_shared<const Clip>(Clip{file.Samples(), file.Rate()});
}

float ReadLength(const Files::Path& ogg) {
  OggFile file(ogg);
  return static_cast<float>(file.Length()) / static_cast<float>(file.Rate());
}

bool OpenDevice() {
  CloseDevice();
  SDL_AudioSpec wanted{};
  wanted.freq = kRate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 1;
  wanted.samples = 512;  // 12 ms: a touch must be heard at once
  wanted.callback = [](void*, Uint8* stream, int bytes) {
    // 512 samples of 4 bytes arrive as 2048 bytes.
    Mix({reinterpret_cast<float*>(stream), static_cast<std::size_t>(bytes) / sizeof(float)});
  };
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (device == 0) {
    Log::Warning("No sound: {}", SDL_GetError());
    return false;
  }
  // SDL opens a device paused.
  PauseDevice(false);
  return true;
}

void CloseDevice() {
  // Once this returns, the callback runs no more.
  if (device != 0) SDL_CloseAudioDevice(device);
  device = 0;
  SDL_QuitSubSystem(SDL_WasInit(SDL_INIT_AUDIO));
}

bool HasDevice() {
  return device != 0;
}

void PauseDevice(bool paused) {
  if (device != 0) SDL_PauseAudioDevice(device, paused);
}

}  // namespace Vesko::Mixer
