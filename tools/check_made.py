#!/usr/bin/env python3
"""Checks that the generators still make the data that is kept:  check_made.py
Runs them in a copy of the project, and names each file that comes out different. Sounds are left out, as they take long,
and so are the grounds, as people paint on their maps.
"""
import filecmp
import shutil
import subprocess
import sys
import tempfile
from pathlib import Path

PROJECT = Path(__file__).resolve().parents[1]
GENERATORS = ("figures/make_figures.py", "scenes/make_dungeons.py", "scenes/make_houses.py", "scenes/make_places.py",
              "scenes/make_ship.py")


def main():
    with tempfile.TemporaryDirectory() as folder:
        copy = Path(folder)
        for part in ("tools", "data"):
            shutil.copytree(PROJECT / part, copy / part, ignore=shutil.ignore_patterns("sounds", "__pycache__"))
        running = [subprocess.Popen([sys.executable, copy / "tools" / name], stdout=subprocess.DEVNULL)
                   for name in GENERATORS]
        failed = [process for process in running if process.wait() != 0]
        changed = [path for path in sorted((copy / "data").rglob("*"))
                   if path.is_file() and not filecmp.cmp(path, PROJECT / path.relative_to(copy), shallow=False)]
        for path in changed:
            print(f"{path.relative_to(copy)} isn't what its generator in tools/ makes: change it there")
        return 1 if failed or changed else 0


if __name__ == "__main__":
    sys.exit(main())
