# Sourced by ./play, ./check, ./bench and ./album: answers --help, installs what is missing and builds a preset.
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

# What stands at a script's top is its help.
help=$(sed -n '2,/^[^#]/s/^# \{0,1\}//p' "$0")
for word; do
  [ "$word" != --help ] || { echo "$help"; exit 0; }
done

# Ends the script with a line that names the wrong word.
refuse() {
  echo "$1; see $0 --help" >&2
  exit 2
}

packages=(
  g++ cmake ninja-build ccache mold pkg-config git ca-certificates
  libsdl2-dev libsdl2-mixer-dev libgles-dev libegl-dev libgl1-mesa-dri
  libfreetype-dev libpng-dev libjpeg-dev zlib1g-dev liblz4-dev libpugixml-dev
  libcurl4-openssl-dev libwebsockets-dev libssl-dev rapidjson-dev
  libgtest-dev libgmock-dev fonts-wqy-microhei
)

# As root, or with sudo.
as_root() {
  if [ "$(id -u)" = 0 ]; then "$@"; else sudo "$@"; fi
}

install_packages() {
  local missing=() package
  for package in "${packages[@]}"; do
    dpkg-query -W -f '${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
  done
  [ ${#missing[@]} -gt 0 ] || return 0
  echo "Installing ${missing[*]}" >&2
  as_root apt-get update -qq >&2
  as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >&2
}

# build PRESET [TARGET...]: says how far it is when there is something to do. With BUILT=1 all is taken as it is.
build() {
  [ -z "${BUILT:-}" ] || return 0
  local preset=$1
  shift
  local folder=$root/build/$preset
  if command -v apt-get >/dev/null; then
    install_packages
  elif [ ! -f "$folder/build.ninja" ]; then
    echo "Without apt-get, see to it yourself that these are there (Debian's names): ${packages[*]}" >&2
  fi
  if [ ! -f "$folder/build.ninja" ]; then
    (cd "$root" && cmake --preset "$preset" ${CI:+-DCMAKE_COMPILE_WARNING_AS_ERROR=ON}) >&2 || return
  fi
  ninja -C "$folder" "$@" >&2
}
