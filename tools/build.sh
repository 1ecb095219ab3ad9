# Sourced by ./run and ./test: installs the missing packages, then builds a preset.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

# alone NAME COMMAND...: one after another, however many are started at once.
alone() {
  local turn
  mkdir -p build
  exec {turn}> "build/$1.lock"
  if ! flock -n "$turn"; then
    echo "Another start is at it already: this one waits until that is done."
    flock "$turn"
  fi
  "${@:2}"
  exec {turn}>&-
}

# install_missing [PACKAGE...]: those of the list, and these.
install_missing() { alone packages install_now "$@"; }
install_now() {
  local missing install root=()
  mapfile -t missing < <(printf '%s\n' $(< tools/packages.txt) "$@" |
    grep -vxF -f <(dpkg-query -W -f='${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p'))
  [ ${#missing[@]} -gt 0 ] || return 0
  echo "Installing: ${missing[*]}"
  install="apt-get update -q && apt-get install -q -y --no-install-recommends ${missing[*]}"
  if [ "$(id -u)" -ne 0 ]; then
    root=(sudo)
    if ! command -v sudo > /dev/null; then
      echo "Only root can install them, and there is no sudo. Let root run this, then start again:"
      echo "$install"
      exit 1
    fi
  fi
  # After Ctrl+C apt-get finishes what it has begun, and calls that a success. Behind sudo only a
  # shell beside it hears of the key.
  "${root[@]}" bash -c "trap 'exit 130' INT; export DEBIAN_FRONTEND=noninteractive; $install"
}

# build PRESET [TARGET...]
build() { alone "$1" build_now "$@"; }
build_now() {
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
