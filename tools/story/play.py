#!/usr/bin/env python3
"""Plays the story from the first quest to the last, with a restart of the game in the middle of each.

    tools/story/play.py [--from CHAPTER] [--to CHAPTER] [--program build/play/island] [--folder /tmp/story] [--seed 1]
        [--sound]

Each script beside this file plays a chapter, as docs/playing-by-script.md describes, and takes pictures. A line
"restart" closes the game and starts it again. The scripts share some abbreviations: "ship" goes to the bench and pays,
"volley" shoots until all enemies of the story are beaten, "kit" is the player's equipment, "bow" the same with a bow and
less medicine. The folder keeps each chapter's saves, so that a later run can begin at any chapter, and with --sound a
recording (10 MB a minute); the next run replaces them. Faults are printed; a chapter that doesn't reach its end stops
the run.
"""
import argparse
import json
import re
import shutil
import subprocess
import sys
from pathlib import Path

HERE = Path(__file__).resolve().parent
ROOT = HERE.parent.parent
KIT = ("equipment_doctor_head 1 equipment_doctor_chest 1 equipment_doctor_shoes 1 hand 1 weapon_sword_saber 1 "
       "tool_pickaxe 1 medical_bottle_epic 5 medical_bottle_middle 5")
BOW = KIT.replace("epic 5", "epic 3") + " weapon_bow_hunting 1"  # otherwise the bow would have no place in the hot bar
SHORT = {
    "ship": ["then go -5 -122", "then go 4 -125.5", "then use Shelter/Bench", "+1 click 607 396", "+2 look 0 0"],
    "volley": ["+0 key Digit6", "+0.5 look 0 0", "then shoot", "+0 key Digit2", "+0.5 look 0 0"],
}
END = ["then rest 42", "then quit"]  # the game saves every 40 seconds
LOUD = re.compile(r"The script can.t|exception|^error|PlayerDeath ", re.I)
QUIET = re.compile(r"resolve host|time server|Links without|Controllers without")


def expand(script):
    """Splits a script at its restarts, into a complete script for each part."""
    parts = [["2 look 0 0"]]
    for line in script.splitlines():
        word = line.split("#")[0].strip()
        if word == "restart":
            parts[-1] += END
            parts.append(["2 look 0 0"])
        else:
            parts[-1] += SHORT.get(word, [line.replace(" kit", " " + KIT).replace(" bow", " " + BOW)])
            if word.startswith("then carry"):
                parts[-1] += ["+0.2 key Digit2", "+0.5 look 0 0"]  # the saber
    parts[-1] += END
    return ["\n".join(part) + "\n" for part in parts]


def play(program, saves, script, log, *more):
    file = saves.parent / "part.txt"
    file.write_text(script)
    run = subprocess.run(
        [program, "--scene", "CoreScene", "--skip-tutorial", "--size", "960x540", "--seconds", "3000",
         "--save-folder", saves, "--data-folder", ROOT / "data", "--input", file, *more],
        cwd=saves.parent, capture_output=True, text=True)
    text = run.stdout + run.stderr
    log.write_text(text)
    faults = [line for line in dict.fromkeys(text.splitlines()) if LOUD.search(line) and not QUIET.search(line)]
    return faults + ([f"it ended with {run.returncode}"] if run.returncode else [])


def place(saves):
    """The main quest and its stage in these saves."""
    for file in saves.iterdir():
        if file.is_file() and '"mainQuestIndex"' in (text := file.read_text(errors="replace")):
            data = json.loads(text)
            return data["mainQuestIndex"], data["mainQuestStageIndex"]
    return None


def main():
    options = argparse.ArgumentParser()
    options.add_argument("--from", dest="first", type=int, choices=range(12), default=0)
    options.add_argument("--to", dest="last", type=int, choices=range(12), default=11)
    options.add_argument("--program", type=Path, default=ROOT / "build/play/island")
    options.add_argument("--folder", type=Path, default=Path("/tmp/story"))
    options.add_argument("--seed", default="1")
    options.add_argument("--sound", action="store_true")
    options = options.parse_args()
    if options.last < options.first:
        sys.exit(f"There is nothing to play from chapter {options.first} to {options.last}")
    if not options.program.is_file():
        sys.exit(f"There is no program {options.program}: ./play builds it")
    before = options.folder / f"{options.first - 1:02}" / "saves"
    if options.first and not before.exists():
        sys.exit(f"Chapter {options.first} begins with the saves of chapter {options.first - 1}, and there is no {before}: "
                 "play from an earlier one")
    folders = {chapter: options.folder.resolve() / f"{chapter:02}" for chapter in range(options.first, options.last + 1)}
    for folder in folders.values():
        if folder.exists() and not (folder / "part.txt").exists():
            sys.exit(f"{folder} is there already, and no chapter of an earlier run: choose another --folder")
    for chapter, folder in folders.items():
        shutil.rmtree(folder, ignore_errors=True)
        folder.mkdir(parents=True)
        saves = folder / "saves"
        if chapter:
            shutil.copytree(folder.parent / f"{chapter - 1:02}" / "saves", saves)
        script = next(HERE.glob(f"{chapter:02}*.txt"))
        for number, part in enumerate(expand(script.read_text())):
            more = ["--seed", options.seed] + (["--sound", folder / f"sound{number}.wav"] if options.sound else [])
            faults = play(options.program.resolve(), saves, part, folder / f"log{number}.txt", *more)
            print(f"{script.stem}, part {number + 1}: now in {place(saves)}", *faults, sep="\n    ", flush=True)
        expected = (chapter * 10 + 10, 10) if chapter < 11 else (110, 30)
        if place(saves) != expected:
            sys.exit(f"{script.stem} should have ended in {expected}")


if __name__ == "__main__":
    main()
