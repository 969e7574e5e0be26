# Shared by ./run and ./test: installs what is missing and builds. Usage: build <preset> [target...]
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

say() { printf '\033[1m%s\033[0m\n' "$*"; }

install_packages() {
    local missing
    missing=$(comm -23 <(sort tools/packages.txt) \
        <(dpkg-query -W -f '${db:Status-Abbrev}${Package}\n' 2>/dev/null | sed -n 's/^ii *//p' | sort -u))
    [ -n "$missing" ] || return 0
    say "Installing: $(echo $missing)"
    local sudo=()
    [ "$(id -u)" = 0 ] || sudo=(sudo)
    "${sudo[@]}" apt-get update -qq
    "${sudo[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >/dev/null
}

build() {
    local preset=$1
    shift
    install_packages
    export CCACHE_SLOPPINESS=pch_defines,time_macros
    [ -f "build/$preset/build.ninja" ] || cmake --preset "$preset" >/dev/null
    say "Building ($preset)"
    local log="build/$preset/build.log"
    if ! NINJA_STATUS='[%f/%t] ' ninja -C "build/$preset" "$@" >"$log" 2>&1; then
        grep -vE '^\[[0-9]+/[0-9]+\] (Building|Linking)|^ninja: Entering' "$log" | head -n 60
        exit 1
    fi
}
