#!/bin/sh
# Installs the missing packages of packages.txt. Prints nothing if none is missing.
set -eu
here=$(dirname "$0")

missing=
for package in $(sed 's/#.*//' "$here/packages.txt"); do
    state=$(dpkg-query -W -f '${db:Status-Status}' "$package" 2>/dev/null || true)
    [ "$state" = installed ] || missing="$missing $package"
done
[ -n "$missing" ] || exit 0

if [ "$(id -u)" = 0 ]; then
    as_root=
elif command -v sudo >/dev/null; then
    as_root=sudo
else
    echo "These Debian packages are missing. Install them as root, or install sudo:" >&2
    echo "   $missing" >&2
    exit 1
fi

echo "Installing:$missing"
$as_root apt-get update -q
# Waits while another program, such as an automatic update, is installing packages. $missing is not
# in quotes, because it contains several names.
# shellcheck disable=SC2086
$as_root env DEBIAN_FRONTEND=noninteractive apt-get -o DPkg::Lock::Timeout=600 install -q -y \
    --no-install-recommends $missing
