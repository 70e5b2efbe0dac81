#!/usr/bin/env bash
# Builds into build/ (or build-sanitize/), installing missing Debian packages first.
# usage: tools/setup.sh [--sanitize] TARGET
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

packages="clang-19 clang-format-19 cmake ninja-build ccache mold pkg-config git libsdl2-dev libsdl2-image-dev libvorbis-dev
  libgles-dev libegl-dev libegl1 libgl1-mesa-dri libfreetype-dev libimgui-dev libbullet-dev
  libfmt-dev libglm-dev libcurl4-openssl-dev libzip-dev libgtest-dev libbenchmark-dev fonts-quicksand"
folder=build options=()
if [ "${1:-}" = --sanitize ]; then
  folder=build-sanitize options=(-DSANITIZE=ON) packages+=" libclang-rt-19-dev llvm-19"
  shift
fi

mkdir -p "$folder"
exec {lock}>"$folder/lock"  # two builds at once delete each other's files
flock -n "$lock" || { echo "Waiting for another build in this folder ..." >&2; flock "$lock"; }

# The stamp holds the list it was made for, so a changed list installs again.
if [ "$(cat "$folder/installed" 2>/dev/null)" != "$packages" ]; then
  missing=()
  for package in $packages; do
    dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
  done
  if [ ${#missing[@]} -gt 0 ]; then
    echo "Installing: ${missing[*]}"
    install="apt-get update -qq &&
      DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends ${missing[*]} >/dev/null"
    if [ "$(id -u)" = 0 ]; then
      sh -c "$install"
    elif command -v sudo >/dev/null && sudo true; then
      sudo sh -c "$install"
    else  # where root has a password, Debian lets nobody use sudo
      echo "The password of root, please."
      su - -c "$install"
    fi
  fi
  printf '%s' "$packages" > "$folder/installed"
fi

# Its files name the folder that they were made in, which may have been moved since.
made_in=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt" 2>/dev/null) || true
[ "$made_in" -ef . ] || rm -rf "$folder"/{CMakeCache.txt,CMakeFiles,build.ninja}
if [ ! -f "$folder/build.ninja" ]; then
  cmake -S . -B "$folder" -G Ninja -DCMAKE_CXX_COMPILER=clang++-19 "${options[@]}" >"$folder/configure.log" 2>&1 ||
    { cat "$folder/configure.log" >&2; exit 1; }
fi
log=$(mktemp)
trap 'rm -f "$log"' EXIT
if [ -t 2 ]; then
  cmake --build "$folder" --target "$1" ${BUILD_JOBS:+-j "$BUILD_JOBS"} >&2
else
  cmake --build "$folder" --target "$1" ${BUILD_JOBS:+-j "$BUILD_JOBS"} >"$log" 2>&1 || { cat "$log" >&2; exit 1; }
fi
