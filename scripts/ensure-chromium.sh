#!/usr/bin/env bash
# The browser tests drive the Chromium named by CHROMIUM, else the one on PATH.
# On Debian, root gets it installed; anybody else is told what is missing.
set -euo pipefail
if command -v "${CHROMIUM:-chromium}" >/dev/null; then exit 0; fi
if [ "$(id -u)" = 0 ] && command -v apt-get >/dev/null; then
  apt-get update -qq && apt-get install -y -qq chromium >/dev/null
else
  echo "Install Chromium, or set CHROMIUM to its path, to run the browser tests." >&2
  exit 1
fi
