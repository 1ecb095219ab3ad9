# Sourced by ./run and ./test: installs the missing packages, then builds a preset.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

# Those of the list, and of the arguments, that are not installed.
missing_packages() {
  printf '%s\n' $(< tools/packages.txt) "$@" |
    grep -vxF -f <(dpkg-query -W -f='${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p') || true
}

# install_missing [PACKAGE...]: those of the list, and these.
install_missing() {
  local missing root=()
  mapfile -t missing < <(missing_packages "$@")
  [ ${#missing[@]} -gt 0 ] || return 0
  echo "Installing: ${missing[*]}"
  if [ "$(id -u)" -ne 0 ]; then
    root=(sudo)
    if ! command -v sudo > /dev/null; then
      echo "Only root can install them, and there is no sudo. Let root run this, then start again:"
      echo "apt-get update && apt-get install --no-install-recommends ${missing[*]}"
      exit 1
    fi
  fi
  "${root[@]}" apt-get update -q
  "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -q -y --no-install-recommends "${missing[@]}"
  # After Ctrl+C apt-get stops between two packages, and calls that a success.
  mapfile -t missing < <(missing_packages "$@")
  [ ${#missing[@]} -eq 0 ] || { echo "Not installed yet: ${missing[*]}"; exit 1; }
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
  if ! [ "$home" -ef . ]; then
    echo "The first build takes some ten minutes on four processors, the next ones seconds."
    cmake --fresh --preset "$preset"
  fi
  cmake --build --preset "$preset" -- "$@"
}
