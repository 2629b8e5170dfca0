# What ./play and ./check share: everything up to a finished build. They set "root", the project's folder.

. "$root/tools/environment.sh"

fail() {
    echo "$*" >&2
    exit 1
}

# Debian packages that are listed but not installed; npm also comes with other packages than Debian's.
missing_packages() {
    local installed
    installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' 2>/dev/null | sed -n 's/^installed //p')
    grep -vxF "$installed" "$root/tools/packages.txt"
    command -v npm > /dev/null || echo npm
}

install_packages() {
    command -v dpkg-query > /dev/null || fail "This needs Debian 12 or a system like it: there is no dpkg here."
    local missing
    missing=$(missing_packages)
    [ -n "$missing" ] || return 0

    local as_root=()
    if [ "$(id -u)" != 0 ]; then
        command -v sudo > /dev/null || fail "Please install these packages as root:" $missing
        as_root=(sudo)
    fi
    echo "Installing Debian packages:" $missing
    "${as_root[@]}" apt-get update -q || fail "The list of Debian packages can't be had. Is the network up?"
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -qy --no-install-recommends $missing ||
        fail "Some Debian packages could not be installed; the lines above say why."
}

# The icon set and the typeface, at the versions that content/package.json asks for.
install_content_sources() {
    local mark="$root/content/node_modules/.installed"
    cmp -s "$root/content/package.json" "$mark" && return 0
    echo "Fetching the icon set and the typeface"
    npm install --prefix "$root/content" --no-package-lock --no-audit --no-fund --ignore-scripts < /dev/null ||
        fail "The icon set and the typeface can't be had from npm. Is the network up?"
    cp "$root/content/package.json" "$mark"
}

# The project has been moved since, or this is a copy of it: the build would be that of the other place's sources.
is_made_elsewhere() {
    local place
    place=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$1/CMakeCache.txt" 2> /dev/null) || return 1
    ! [ "$place" -ef "$root" ]
}

# One at a time in each folder: set_up_build FOLDER [CMAKE-OPTION...], and then build FOLDER TARGET...
set_up_build() {
    local folder=$1
    shift
    mkdir -p "$folder"
    (
        flock 9
        if is_made_elsewhere "$folder"; then find "$folder/" -mindepth 1 -maxdepth 1 ! -name lock -exec rm -rf {} +; fi
        [ ! -f "$folder/build.ninja" ] || exit 0
        echo "Setting up the build in $folder"
        cmake -S "$root" -B "$folder" -G Ninja "$@" > "$folder/setup.log" 2>&1 || fail "$(cat "$folder/setup.log")"
    ) 9> "$folder/lock"
}

build() {
    local folder=$1
    shift
    (
        flock 9
        cd "$folder" && ninja "$@" || fail "The build failed; the lines above say where."
    ) 9> "$folder/lock"
}
