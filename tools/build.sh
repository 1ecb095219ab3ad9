# Sourced by ./run and ./test: installs the missing packages, then builds a preset.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

# install_missing [PACKAGE...]: those of the list, and these.
install_missing() {
  local package missing=()
  for package in $(< tools/packages.txt) "$@"; do
    dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q '^install ok installed' || missing+=("$package")
  done
  [ ${#missing[@]} -eq 0 ] && return
  echo "Installing: ${missing[*]}"
  local root=()
  [ "$(id -u)" -eq 0 ] || root=(sudo)
  "${root[@]}" apt-get update -q
  "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -q -y --no-install-recommends "${missing[@]}"
}

# build PRESET [TARGET...]
build() {
  local preset=$1
  shift
  # A build that was moved or copied along with its folder still names the old one.
  local home=
  if [ -f "build/$preset/build.ninja" ] && [ -f "build/$preset/CMakeCache.txt" ]; then
    home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$preset/CMakeCache.txt")
  fi
  [ "$home" -ef . ] || cmake --fresh --preset "$preset"
  cmake --build --preset "$preset" -- "$@"
}
