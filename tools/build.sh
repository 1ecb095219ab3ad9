# Sourced by ./run and ./test: installs the missing packages, then builds a preset.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

# install_missing [PACKAGE...]: those of the list, and these.
install_missing() {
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
