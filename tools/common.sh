# Shared by ./run and ./check, which source it from the project's root.

step() { printf '\n==> %s\n' "$*"; }

fail() {
    printf 'error: %s\n' "$*" >&2
    exit 1
}

install_packages() {
    if ! command -v dpkg-query >/dev/null; then
        echo "This is not a Debian system: make sure that the likes of the packages in packages.txt are installed."
        return
    fi
    local package missing=() sudo=()
    for package in $(sed 's/#.*//' packages.txt); do
        [ "$(dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null)" = installed ] || missing+=("$package")
    done
    [ ${#missing[@]} -gt 0 ] || return 0

    step "Installing ${missing[*]}"
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null || fail "sudo is missing. As root, run: apt-get install ${missing[*]}"
        sudo=(sudo)
    fi
    "${sudo[@]}" apt-get update -qq || fail "the package lists could not be fetched; is the network up?"
    "${sudo[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -q --no-install-recommends "${missing[@]}" ||
        fail "these packages could not be installed: ${missing[*]}"
}

build() { # <preset> [<target>...]
    local preset=$1
    shift
    step "Building ($preset)"
    [ -f "build/$preset/build.ninja" ] || cmake --preset "$preset" --log-level=WARNING >/dev/null ||
        fail "configuring failed; see the messages above"
    # With large pages the compiler runs a quarter faster.
    GLIBC_TUNABLES=glibc.malloc.hugetlb=1 cmake --build --preset "$preset" --parallel "$(nproc)" ${1:+--target "$@"} ||
        fail "the build failed; see the messages above"
}
