#!/bin/sh
# Installs the missing packages of packages.txt. Prints nothing if none is missing.
set -eu
packages=$(sed 's/ *#.*//; /^$/d' "$(dirname "$0")/packages.txt" | paste -sd,)
# This command is itself part of a package that build-essential installs.
if dpkg-checkbuilddeps -d "$packages" /dev/null 2>/dev/null; then exit; fi

echo "Installing the missing packages of tools/setup/packages.txt"
if [ "$(id -u)" = 0 ]; then
    as_root=
elif command -v sudo >/dev/null && sudo true; then  # fails if this user may not use sudo
    as_root=sudo
else
    echo "This needs sudo. Without it, run this as root:" >&2
    echo "    apt-get update && apt-get satisfy --no-install-recommends '$packages'" >&2
    exit 1
fi

# "update" fails if one of the package sources is out of order. The others may have all packages.
# "satisfy" waits while another program, such as an automatic update, is installing packages.
$as_root env DEBIAN_FRONTEND=noninteractive sh -c '
    apt-get update -q
    apt-get -o DPkg::Lock::Timeout=600 satisfy -q -y --no-install-recommends "$0"' "$packages"
