# Shared by ./run, ./test and .ci/run: installs what is missing, builds and tests. Which targets and tests a preset
# has unless others are named stands in CMakePresets.json.
#     build <preset> [target...]
#     run_tests <preset> [ctest's options]
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

say() { printf '\033[1m%s\033[0m\n' "$*"; }

# Runs a command and keeps what it prints in a file; a terminal shows its latest line.
quietly() {
    local log=$1 width status=0
    shift
    if [ ! -t 1 ]; then
        "$@" >"$log" 2>&1
        return
    fi
    width=$(stty size 2>/dev/null </dev/tty | cut -d ' ' -f 2) || width=80
    "$@" 2>&1 | tee "$log" | while IFS= read -r line; do
        printf '\r\033[K%.*s' "$((${width:-80} - 1))" "$line"
    done || status=$?
    printf '\r\033[K'
    return $status
}

install_packages() {
    local missing log
    missing=$(comm -23 <(sort tools/packages.txt) \
        <(dpkg-query -W -f '${db:Status-Abbrev}${Package}\n' 2>/dev/null | sed -n 's/^ii *//p' | sort -u))
    [ -n "$missing" ] || return 0
    say "Installing: $(echo $missing)"
    local sudo=()
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null || { echo "This needs root: apt-get install $(echo $missing)" && exit 1; }
        sudo=(sudo)
        sudo -v  # asks for the password while nothing else writes
    fi
    mkdir -p build
    log=build/install.log
    if ! quietly $log "${sudo[@]}" sh -c 'apt-get update -q && DEBIAN_FRONTEND=noninteractive \
            apt-get install -y -q --no-install-recommends "$@"' install $missing; then
        grep -E '^(E|W|Err):' $log || tail -n 20 $log
        exit 1
    fi
}

build() {
    local preset=$1
    shift
    install_packages
    export CCACHE_SLOPPINESS=pch_defines,time_macros
    local log="build/$preset.log"
    mkdir -p build
    if [ ! -f "build/$preset/build.ninja" ] && ! quietly "$log" cmake --preset "$preset"; then
        cat "$log"
        exit 1
    fi
    say "Building ($preset)"
    export NINJA_STATUS='[%f/%t] '
    local compile=(quietly "$log" cmake --build --preset "$preset" ${1:+--target "$@"})
    # Updated headers of the system keep their makers' old times, so nobody but the compiler notices them.
    if ! "${compile[@]}" && ! { grep -q 'rebuild precompiled header' "$log" &&
        find "build/$preset" -name '*.pch' -delete && "${compile[@]}"; }; then
        grep -vE '^\[[0-9]+/[0-9]+\] (Building|Linking)|^ninja: Entering' "$log" | head -n 60
        exit 1
    fi
}

run_tests() {
    local preset=$1
    shift
    say "Testing ($preset)"
    ctest --preset "$preset" -j "$(nproc)" "$@"
}
