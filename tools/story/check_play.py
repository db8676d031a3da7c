#!/usr/bin/env python3
"""Checks that play.py replaces only chapters that it has made itself:  check_play.py"""
import subprocess
import sys
import tempfile
import unittest
from pathlib import Path

# Takes the place of the game: saves that the chapter has come to its end.
GAME = """#!/usr/bin/env python3
import sys
from pathlib import Path
saves = Path(sys.argv[sys.argv.index("--save-folder") + 1])
saves.mkdir(exist_ok=True)
(saves / "story").write_text('{"mainQuestIndex":%d,"mainQuestStageIndex":10}' % (int(saves.parent.name) * 10 + 10))
"""


class PlayTest(unittest.TestCase):
    def setUp(self):
        temporary = tempfile.TemporaryDirectory()
        self.addCleanup(temporary.cleanup)
        self.folder = Path(temporary.name) / "story"
        self.program = Path(temporary.name) / "game"
        self.program.write_text(GAME)
        self.program.chmod(0o755)

    def play(self):
        """Plays the first chapters, and returns the error."""
        command = [sys.executable, Path(__file__).with_name("play.py"), "--to", "2", "--program", self.program,
                   "--folder", self.folder]
        return subprocess.run(command, stdout=subprocess.DEVNULL, stderr=subprocess.PIPE, text=True).stderr

    def test_the_next_run_replaces_chapters(self):
        self.assertEqual(self.play(), "")
        picture = self.folder / "01" / "old.png"
        picture.touch()
        self.assertEqual(self.play(), "")
        self.assertFalse(picture.exists())
        self.assertTrue((self.folder / "02" / "saves" / "story").exists())

    def test_other_folders_stop_it_before_it_begins(self):
        letter = self.folder / "02" / "letter"
        letter.parent.mkdir(parents=True)
        letter.touch()
        self.assertRegex(self.play(), "^.*/02 is there already.*\n$")
        self.assertTrue(letter.exists())
        self.assertFalse((self.folder / "00").exists())


if __name__ == "__main__":
    unittest.main()
