#!/usr/bin/env bash
# Builds into build/ (or build-sanitize/), installing missing Debian packages first.
# usage: tools/setup.sh [--sanitize] TARGET
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

packages="clang-19 cmake ninja-build ccache mold pkg-config git libsdl2-dev libsdl2-image-dev libvorbis-dev
  libgles-dev libegl-dev libegl1 libgl1-mesa-dri libfreetype-dev libimgui-dev libbullet-dev
  libfmt-dev libglm-dev libcurl4-openssl-dev libzip-dev libgtest-dev libbenchmark-dev fonts-quicksand"
folder=build options=()
if [ "${1:-}" = --sanitize ]; then
  folder=build-sanitize options=(-DSANITIZE=ON) packages+=" libclang-rt-19-dev llvm-19"
  shift
fi

# The stamp holds the list it was made for, so a changed list installs again.
if [ "$(cat "$folder/installed" 2>/dev/null)" != "$packages" ]; then
  missing=()
  for package in $packages; do
    dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
  done
  if [ ${#missing[@]} -gt 0 ]; then
    echo "Installing: ${missing[*]}"
    as_root=(); [ "$(id -u)" = 0 ] || as_root=(sudo)
    "${as_root[@]}" apt-get update -qq
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
  fi
  mkdir -p "$folder"
  printf '%s' "$packages" > "$folder/installed"
fi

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
