# Sourced by ./play and ./check: makes sure that the packages of the lists in `package_lists` are there.

package_lists=(tools/packages.txt)

packages() {
    grep -hvE '^\s*(#|$)' "${package_lists[@]}"
}

# Debian 12 and 13, Ubuntu 24.04, and what is made from them, such as Mint 22.
is_known_system() {
    grep -qsE '_CODENAME="?(bookworm|trixie|noble)' /etc/os-release
}

missing_packages() {
    local installed
    installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p')
    packages | grep -vxFf <(echo "$installed") || true
}

# Where Debian was installed with a root password, nobody may use sudo.
as_root() {
    if [ "$(id -u)" = 0 ]; then
        bash -c "$1"
    elif command -v sudo >/dev/null && sudo true; then
        sudo bash -c "$1"
    else
        echo "This takes the password of root, or an administrator who installs these packages." >&2
        su -l -c "$1" </dev/tty
    fi
}

install_packages() {
    if ! is_known_system; then
        echo "This system is unknown here. If the build fails, install its match for these packages:"
        packages | xargs | fold -s -w 100
        echo "If its clang++-19 is called clang++: cmake --preset release -DCMAKE_CXX_COMPILER=clang++"
        return 0
    fi

    local missing
    mapfile -t missing < <(missing_packages)
    [ ${#missing[@]} -gt 0 ] || return 0
    echo "Installing: ${missing[*]}"
    # A foreign source that is out of order fails the update, but not the installation.
    as_root "apt-get update -qq; DEBIAN_FRONTEND=noninteractive apt-get install -y -qq \
        --no-install-recommends -o DPkg::Lock::Timeout=300 ${missing[*]}" && return
    echo "The installation failed. If the network is fine, another one may be running: try again in a minute." >&2
    return 1
}
