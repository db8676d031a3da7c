# For ./play and ./check: installs missing packages, then builds a preset.

install_packages()
{
    command -v dpkg-query >/dev/null || return 0 # Not Debian: CMake names missing packages.
    local installed missing as_root=()
    installed=$(dpkg-query -W -f='${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p')
    missing=$(grep -vxF "$installed" cmake/packages.txt | tr '\n' ' ')
    [ -n "$missing" ] || return 0

    if [ "$(id -u)" != 0 ]; then
        as_root=(sudo -n)
    fi
    echo "Installing $missing" >&2
    if ! "${as_root[@]}" true 2>/dev/null ||
        ! "${as_root[@]}" apt-get update -qq >&2 ||
        ! "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive \
            apt-get install -qq -y --no-install-recommends $missing >&2; then
        echo "These packages are needed and could not be installed. As root, run:" >&2
        echo "    apt-get update && apt-get install $missing" >&2
        exit 1
    fi
}

# build PRESET [TARGET...]: prints nothing if everything is up to date.
build()
{
    local preset=$1 folder=build/$1
    shift
    # A user without write access here, such as another user of the machine, runs the existing build.
    [ -x "$folder/${*: -1}" ] && [ ! -w "$folder" ] && return
    install_packages
    if [ ! -f "$folder/build.ninja" ] || [ CMakePresets.json -nt "$folder/build.ninja" ]; then
        mkdir -p "$folder"
        if ! cmake --preset "$preset" >"$folder/configure.log" 2>&1; then
            cat "$folder/configure.log" >&2
            exit 1
        fi
    fi
    ninja -C "$folder" "$@" | grep -v -e '^ninja: no work to do' -e '^ninja: Entering' -e 'Re-checking globbed' >&2
    [ "${PIPESTATUS[0]}" = 0 ] || exit 1
}
