#!/bin/sh
# Installs the missing packages of packages.txt. Prints nothing if none is missing.
set -eu
here=$(dirname "$0")

installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n')
missing=
for package in $(sed 's/#.*//' "$here/packages.txt"); do
    echo "$installed" | grep -qxE "installed ($package)" || missing="$missing${missing:+, }$package"
done
[ -n "$missing" ] || exit 0

if [ "$(id -u)" = 0 ]; then
    as_root=
elif command -v sudo >/dev/null; then
    as_root=sudo
else
    echo "Debian packages are missing. Install them as root, or install sudo:" >&2
    echo "    apt-get satisfy '$missing'" >&2
    exit 1
fi

echo "Installing: $missing"
$as_root apt-get update -q
# Waits while another program, such as an automatic update, is installing packages.
$as_root env DEBIAN_FRONTEND=noninteractive apt-get -o DPkg::Lock::Timeout=600 satisfy -q -y \
    --no-install-recommends "$missing"
