"""Gets what a tool needs on a fresh machine: Debian packages and the game's own programs."""
import functools
import os
import pathlib
import subprocess
import sys

ROOT = pathlib.Path(__file__).resolve().parents[1]
PILLOW = ("python3-pil", "fonts-noto-core")  # only Debian's /usr/bin/python3 sees this Pillow


def run(*command):
    if subprocess.run(command, stdin=subprocess.DEVNULL, stdout=sys.stderr, check=False).returncode:
        sys.exit(1)


def packages(*names):
    run(ROOT / "tools/install_packages", *names)


@functools.cache
def program(name):
    """The path of one of the game's programs, built if necessary. LOTUS_PROGRAMS names a folder to take it from instead."""
    if folder := os.environ.get("LOTUS_PROGRAMS"):
        return pathlib.Path(folder, name).absolute()
    run(ROOT / "tools/build_programs", name)
    return ROOT / ("build/check" if name == "lotus_tests" else "build") / name
