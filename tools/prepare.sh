# What ./play and ./test share: the machine gets the packages it lacks, and a preset gets built.
# Sourced from the project's own folder.

say() { printf '%s\n' "$*"; }
stop() { printf '%s\n' "$@" >&2; exit 1; }

missing_packages() {
    local wanted
    wanted=$(sed 's/#.*//' packages.txt | tr -s ' ' '\n' | sed '/^$/d' | sort -u)
    # shellcheck disable=SC2086  # one word is one package
    comm -23 <(echo "$wanted") \
        <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' $wanted 2>/dev/null | sed -n 's/^installed //p' | sort -u)
}

install_missing() {
    command -v dpkg-query >/dev/null ||
        stop "Dwellory is built on Debian 12. On other systems, install the counterparts of packages.txt by hand."
    local missing as_root=()
    missing=$(missing_packages | xargs)
    [ -n "$missing" ] || return 0

    say "Installing what is missing: $missing"
    if [ "$(id -u)" -ne 0 ]; then
        as_root=(sudo)
        command -v sudo >/dev/null && sudo -v ||
            stop "Only an administrator can do that. Ask one to run:" "  apt-get install $missing"
    fi
    as_root+=(env DEBIAN_FRONTEND=noninteractive apt-get -q)
    # shellcheck disable=SC2086
    "${as_root[@]}" -o APT::Update::Error-Mode=any update </dev/null &&
        "${as_root[@]}" install -y --no-install-recommends $missing </dev/null ||
        stop "The packages could not be installed: the lines above say why." \
             "Most often the machine is offline, or its list of Debian servers is out of date."
}

# build PRESET TARGET
build() {
    if [ ! -f "build/$1/build.ninja" ]; then
        mkdir -p build
        cmake --preset "$1" >"build/$1.log" 2>&1 || { cat "build/$1.log"; stop "The build could not be set up."; }
    fi
    cmake --build --preset "$1" --target "$2" || stop "The build failed: the lines above say where."
}
