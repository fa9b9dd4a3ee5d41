# Sourced by ./play and ./check: makes sure that the packages of the lists in `package_lists` are there.

package_lists=(tools/packages.txt)

packages() {
    grep -hvE '^\s*(#|$)' "${package_lists[@]}"
}

is_known_debian() {
    [ -r /etc/os-release ] && (. /etc/os-release && [[ "$ID ${VERSION_ID:-}" =~ ^debian\ 1[23]$ ]])
}

missing_packages() {
    local installed
    installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p')
    packages | grep -vxFf <(echo "$installed") || true
}

install_packages() {
    if ! is_known_debian; then
        echo "This is not Debian 12 or 13. Install your system's match for these packages if the build fails:"
        packages | xargs | fold -s -w 100
        return 0
    fi

    local missing as_root=()
    mapfile -t missing < <(missing_packages)
    [ ${#missing[@]} -gt 0 ] || return 0
    [ "$(id -u)" = 0 ] || as_root=(sudo)
    echo "Installing: ${missing[*]}"
    "${as_root[@]}" apt-get update -qq &&
        "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive \
            apt-get install -y -qq --no-install-recommends "${missing[@]}"
}
