#!/usr/bin/env bash
# The browser tests drive the Chromium named by CHROMIUM, else the one on PATH; printing is tried
# against CUPS and read back with poppler. On Debian, root gets them installed; anybody else is told.
set -euo pipefail
PATH=$PATH:/usr/sbin
has() { command -v "$1" >/dev/null; }

packages=()
has "${CHROMIUM:-chromium}" || packages+=(chromium)
has cupsd && has lp || packages+=(cups)
has pdftotext || packages+=(poppler-utils)
has openssl || packages+=(openssl)
if [ ${#packages[@]} = 0 ]; then exit 0; fi

if [ "$(id -u)" = 0 ] && has apt-get; then
  apt-get update -qq
  DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends fonts-liberation "${packages[@]}" >/dev/null
elif has "${CHROMIUM:-chromium}"; then
  echo "Install ${packages[*]} to have printing tested too." >&2
else
  echo "Install Chromium, or set CHROMIUM to its path, to run the browser tests." >&2
  exit 1
fi
