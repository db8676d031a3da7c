#!/usr/bin/env python3
"""Checks that play.py replaces its own chapters and nothing else:  check_play.py"""
import subprocess
import sys
import tempfile
from pathlib import Path

# Takes the place of the game: saves that the first chapter has come to its end.
GAME = """#!/bin/sh
mkdir -p saves
echo '{"mainQuestIndex":10,"mainQuestStageIndex":10}' > saves/story
"""


def main():
    with tempfile.TemporaryDirectory() as name:
        folder = Path(name)
        game, picture, letter = folder / "game", folder / "00" / "old.png", folder / "01" / "letter"
        game.write_text(GAME)
        game.chmod(0o755)

        def plays(last):
            command = [sys.executable, Path(__file__).with_name("play.py"), "--program", game, "--folder", folder]
            return subprocess.run([*command, "--to", last], stdout=subprocess.DEVNULL).returncode == 0

        assert plays("0")
        picture.touch()
        assert plays("0") and not picture.exists()
        picture.touch()
        letter.parent.mkdir()
        letter.touch()
        assert not plays("1") and letter.exists() and picture.exists()


if __name__ == "__main__":
    main()
