#!/usr/bin/env python3
"""Makes the skins of people, foes and beasts, and the outfits that use them:  make_figures.py

Writes data/config/creatures/Skins.json, the meshes, and Outfits.json, which names the mesh and the colour for each joint
of a figure; and data/icons/portraits.json, the player's faces. Limbs are white and shared; heads, chests and hips have
their own colours. The joints are defined in data/templates/creatures/rigs/.
"""

import math
import sys
from pathlib import Path

from animals import bear, boar, chest_on, crab, deer, fox, hen, kraken, rabbit, spikes_on, tiger, wolf
from foes import *
from people import *
from portrait import portrait

sys.path.append(str(Path(__file__).resolve().parents[1] / "scenes"))
from ground import DATA

SKIN, FAIR, TAN, DEEP, RED = "#dca37c", "#e6b08c", "#c98f66", "#8a5a3e", "#d8967a"
CLOTH, BROWN, LEATHER = "#e9e2cf", "#5a3a22", "#8a5f38"
ARM, LEG = "Hips/Torso/{}Arm", "Hips/{}Leg"


class Outfit:

    def __init__(self, name):
        self.name, self.parts = name, {}

    def own(self, joint, skin, color=WHITE):
        """Adds a skin that only this outfit uses."""
        self.parts[joint] = (self.name + joint.split("/")[-1], skin, color)
        return self

    def shared(self, joint, name, skin, color=WHITE):
        self.parts[joint] = (name, skin, color)
        return self

    def pair(self, joint, name, skin, color=WHITE, handed=False):
        """Adds a skin to both sides. If it is `handed`, the left one is mirrored."""
        for side in ("Left", "Right"):
            mirrored = handed and side == "Left"
            self.shared(joint.format(side), name + (side if handed else ""),
                        skin.mirrored() if mirrored else skin, color)
        return self

    def arms(self, skin, sleeves=None, long=False, thick=1.0, name=""):
        """Adds arms: bare, in rolled sleeves, or in long ones."""
        if sleeves:
            self.pair(ARM, "Sleeve" + name, sleeve(thick, not long), sleeves)
        else:
            self.pair(ARM, "Arm" + name, sleeve(thick * 0.84, False), skin)
        if long and sleeves:
            self.pair(ARM + "/Forearm", "Cuff" + name, cuffed(thick * 0.94), sleeves)
        else:
            self.pair(ARM + "/Forearm", "Forearm" + name, forearm(thick), skin)
        return self.pair(ARM + "/Forearm/Hand", "Hand" + name, bigger(hand(), 1.02 if thick < 0.95 else 1.12), skin,
                         handed=True)

    def legs(self, trousers, boots="#6b4a2c", thick=1.0, name="", high=0.20, bare=None):
        self.pair(LEG, "Thigh" + name, thigh(thick), trousers)
        if bare:
            self.pair(LEG + "/Shin", "ShinShort" + name, shin(thick, -0.25, cuff=True), trousers)
            return self.pair(LEG + "/Shin/Foot", "Foot", bare_leg(), bare, handed=True)
        self.pair(LEG + "/Shin", "Shin" + name, shin(thick, -0.262), trousers)
        return self.pair(LEG + "/Shin/Foot", "Boot" + boots[1:], boot(boots, high), handed=True)


def bare_leg():
    """A bare foot and the leg above it."""
    m = foot()
    return m.loft([
        ring(0.036, 0.034, 0.038, 0.040, z=-0.05),
        ring(0.090, 0.034, 0.036, 0.042, z=-0.05),
        ring(0.200, 0.046, 0.046, 0.060, z=-0.05)
    ], WHITE, 8)


def castaway(name, woman):
    """The player's figure."""
    body, skin = (WOMAN, "#e3ad88") if woman else (MAN, SKIN)
    chest = torso(body, CLOTH, "#f4efe0", skin=skin)
    vest(chest, body, "#3f7f7c" if woman else "#8a5a34", gap=28)
    belt(chest, body, "#452c1a")
    blanket(chest, body, "#b9a274" if woman else "#5f7f8c")
    strap(chest, body, "#452c1a")
    pouch(chest, body, "#a0703f")
    neckerchief(chest, "#c8503c", body)
    face = head(skin, 0.95, 0.85, 0.7, "#6a3a20", "#b5604e") if woman else head(skin, jaw=1.1, brow="#4a2f1c")
    face.put(tail("#7a4526") if woman else swept("#5a3a22"))
    trousers = "#5a6270" if woman else "#4f6f86"
    made = Outfit(name).own("Hips", pelvis(body, trousers)).own("Hips/Torso",
                                                                chest).own("Hips/Torso/Head", bigger(face))
    thick, kind = (0.86, "Slim") if woman else (1.0, "")
    return made.arms(skin, CLOTH, thick=thick, name=kind).legs(trousers, thick=0.96 if woman else 1.0, name=kind)


def person(name, body, chest, face, trousers, hips=None):
    return Outfit(name).own("Hips", hips or pelvis(body, trousers)).own("Hips/Torso",
                                                                        chest).own("Hips/Torso/Head", bigger(face))


def smith():
    chest = apron(torso(STOUT, "#8a4a3a", skin=RED), STOUT, "#6b5038")
    face = head(RED, 1.04, 1.15, 1.25, "#3a2a20", frown=0.4).put(beard("#3a2a20", 0.05,
                                                                       1.04)).put(crown_of_hair("#3a2a20"))
    made = person("Smith", STOUT, chest, face, "#4f4a48").arms(RED, thick=1.22,
                                                               name="Strong").legs("#4f4a48", "#3f342c", 1.06, "Strong")
    return made.pair(LEG, "SmithApron", apron_leg("#4f4a48", "#6b5038", 1.06))


def alchemist():
    purple = "#6a4f96"
    chest = belt(torso(MAN, purple, "#d8a83c", skin=FAIR), MAN, "#d8a83c", None)
    strap(chest, MAN, "#4a3020", side=-1)
    pouch(chest, MAN, "#4f7a6a", 95)
    face = head(FAIR, 0.96, 0.95, 1.5, "#e6e2da").put(beard("#e6e2da", 0.16)).put(crown_of_hair("#e6e2da"))
    face.put(hat("#4a3a72", 0.175, 0.30, "#d8a83c", 0.0, 0.18))
    made = person("Alchemist", MAN, chest, face, "#4a3f68").arms(FAIR, purple, True).legs("#4a3f68", "#4a3322")
    return made.pair(LEG, "Skirt", skirt(), purple, handed=True)


def carpenter():
    chest = suspenders(belt(torso(MAN, "#c9a04a", "#d9b768", skin=TAN), MAN, "#4a3322"), MAN, "#5f6a4a")
    pouch(chest, MAN, LEATHER, 70, -0.08, 0.9)
    face = head(TAN, jaw=1.12, nose=1.1,
                brow="#8a5a30").put(beard("#8a5a30", chin=False)).put(cropped("#8a5a30")).put(flat_cap("#5f6a4a"))
    face.block((0.118, 0.158, 0.0), (0.010, 0.010, 0.12), "#d8483c", (8, 0, 0))  # a pencil behind the ear
    return person("Carpenter", MAN, chest, face, "#5f6a4a").arms(TAN, "#c9a04a").legs("#5f6a4a", "#4a3322")


def shipwright():
    chest = belt(stripes(MAN, "#e6e0d2", "#3f6f8f", DEEP), MAN, BROWN)
    face = head(DEEP, 1.0, 1.1, 1.15, "#241a16", mouth="#6a3a30").put(beard("#2c211c", 0.02)).put(bandana("#c8483c"))
    return person("Shipwright", MAN, chest, face, "#6b5f48").arms(DEEP, "#e6e0d2", thick=1.08,
                                                                  name="Broad").legs("#6b5f48", "#3f342c")


def toolmaker():
    chest = apron(torso(WOMAN, "#a2543c", "#c27a5c", skin=FAIR), WOMAN, "#6f6a58")
    face = head(FAIR, 0.95, 0.88, 0.8, "#a05a2c", "#b5604e").put(bun("#b4642e"))
    made = person("Toolmaker", WOMAN, chest, face,
                  "#4f5a68").arms(FAIR, "#a2543c", thick=0.86, name="Slim").legs("#4f5a68", "#4a3322", 0.96, "Slim")
    return made.pair(LEG, "ToolmakerApron", apron_leg("#4f5a68", "#6f6a58", 0.96))


def neighbour(name, skin, shirt, wrap, face, shawl=None):
    """A villager in a skirt."""
    chest = belt(torso(WOMAN, shirt, shade(shirt, 0.15), skin=skin), WOMAN, shade(wrap, -0.3), None)
    if shawl:
        chest.loft([
            ring(0.200, 0.205, 0.150, 0.140, square=2.3),
            ring(0.340, 0.212, 0.130, 0.126, square=2.3),
            ring(0.436, 0.196, 0.096, 0.110, square=2.3),
            ring(0.496, 0.090, 0.066, 0.076)
        ], lambda angle, row: None if row == 0 and abs(angle) < 50 else shade(shawl, (-0.12, 0, 0.08)[row]), 12,
                   thick=0.012, ends=(False, False))
    else:
        vest(chest, WOMAN, shade(wrap, -0.22), gap=16, last=4)
    made = person(name, WOMAN, chest, face, wrap).arms(skin, shirt, thick=0.86,
                                                       name="Slim").legs("#b59a78", "#5a3f28", 0.96, "Slim")
    return made.pair(LEG, "Skirt", skirt(), wrap, handed=True)


def gardener():
    chest = belt(vest(torso(STOUT, "#e0d2b0", "#efe6cc", skin=TAN), STOUT, "#5f8a5a", gap=34), STOUT, BROWN)
    face = head(TAN, 1.05, 1.05, 1.3,
                "#8d867a").put(beard("#a39c90", 0.01,
                                     1.04)).put(crown_of_hair("#a39c90")).put(hat("#c2a45c", 0.19, 0.10))
    return person("Gardener", STOUT, chest, face, "#6b5a48").arms(TAN,
                                                                  "#e0d2b0").legs("#6b5a48", "#5a3f28", 1.06, "Strong")


def fisher():
    chest = suspenders(torso(MAN, "#4f86a8", "#6fa0bc", skin=RED), MAN, "#6b4a2c")
    face = head(RED, 0.98, 1.0, 1.35,
                "#d8d2c6").put(beard("#d8d2c6",
                                     0.06)).put(cropped("#c9c4ba")).put(hat("#d9b56a", 0.22, 0.10, "#a2543c", 0.022))
    return person("Fisher", MAN, chest, face, "#6b5a48").arms(RED, "#4f86a8").legs("#6b5a48", bare=RED)


def archer():
    chest = belt(vest(torso(MAN, "#6f7f4a", skin=SKIN), MAN, "#4a5a34", gap=10), MAN, BROWN)
    strap(chest, MAN, "#6b4a2c", side=-1)
    quiver(chest)
    face = head(SKIN, jaw=1.05, brow="#3a2a20").put(beard("#3a2a20", wide=1.0)).put(hood("#55683c"))
    return person("Archer", MAN, chest, face, "#4a4436").arms(SKIN, "#6f7f4a", True).legs("#4a4436", "#4a3322")


def quiver(m, color="#6b4a2c", feathers="#e8e0c8"):
    part = Skin().loft(
        [ring(-0.26, 0.046, 0.046), ring(0.22, 0.062, 0.062),
         ring(0.25, 0.064, 0.064)], lambda angle, row: (color, shade(color, 0.2))[row], 7)
    for i in range(4):
        x, z = ((-0.024, -0.02), (0.026, -0.016), (0.0, 0.026), (0.02, 0.02))[i]
        part.block((x, 0.30 + i % 2 * 0.015, z), (0.032, 0.10, 0.006), shade(feathers, -0.1 * (i % 2)), (0, 50 * i, 0),
                   0.5)
    return m.put(part, (0.05, 0.27, -0.178), (0, 0, -26))


def tree_man():
    """The man who lived in a palm tree for a while."""
    chest = belt(torso(MAN, "#6f9a4a", "#8ab062", skin=DEEP), MAN, "#cdb37a", None)
    face = head(DEEP, 0.97, 0.95, 1.05, "#241a16", mouth="#6a3a30").put(curls("#2f221c", big=1.1))
    return person("TreeMan", MAN, chest, face, "#7a5a3a").arms(DEEP, "#6f9a4a").legs("#7a5a3a", bare=DEEP)


def jump_pirate():
    chest = belt(torso(MAN, "#e8e0d0", "#f4efe4", skin=TAN), MAN, "#c8483c", None, high=0.07)
    vest(chest, MAN, "#3a3f5a", gap=40, lining="#2a2e44")
    face = head(TAN, 0.98, 1.05, 1.2, "#2a2220").put(beard("#2a2220", chin=False)).put(bandana("#c8483c"))
    face.loft([ring(0.062, 0.012, 0.012, x=0.108, z=-0.004),
               ring(0.086, 0.012, 0.012, x=0.108, z=-0.004)], "#e8c04a", 6)  # an earring
    return person("JumpPirate", MAN, chest, face, "#3a3f5a").arms(TAN, "#e8e0d0", True).legs("#3a3f5a", "#3a2c22")


def folk():
    grey, red, black = "#cfcac0", "#8f4a26", "#241b18"
    return [
        castaway("CastawayMan", False),
        castaway("CastawayWoman", True),
        smith(),
        alchemist(),
        carpenter(),
        shipwright(),
        toolmaker(),
        gardener(),
        fisher(),
        archer(),
        tree_man(),
        jump_pirate(),
        neighbour("Neighbour", FAIR, "#e6dcc4", "#5f8a7a",
                  head(FAIR, 0.96, 0.86, 0.75, red, "#b5604e").put(flowing(red))),
        neighbour("Grandmother", SKIN, "#b9a6c4", "#6a5a7a",
                  head(SKIN, 0.98, 0.9, 1.1, grey, "#a8604e").put(bun(grey)), "#5d4a78"),
        neighbour("Weaver", DEEP, "#d8a24a", "#a2543c",
                  head(DEEP, 0.95, 0.86, 0.9, black, "#8a3f38").put(curls(black, big=1.25))),
    ]


def dead(name="Zombie"):
    made = Outfit(name).own(
        "Hips",
        torn([ring(-0.14, 0.10, 0.08, 0.09),
              ring(-0.085, 0.160, 0.10, 0.114),
              ring(0.07, 0.154, 0.112, 0.108)], "#68665a", lambda angle, row: False,
             low=0.0).put(pelvis(MAN, "#5b594e")))
    made.own("Hips/Torso", zombie_chest()).own("Hips/Torso/Head", bigger(zombie_head()))
    ragged = torn(
        [ring(-0.20, 0.070, 0.074), ring(-0.06, 0.072, 0.076),
         ring(0.03, 0.060, 0.064)], "#8d8a6c", lambda angle, row: False, 8, 0.07,
        5).put(paint(sleeve(0.82, False), ROT))
    made.shared(ARM.format("Right"), "ZombieSleeve", ragged).shared(ARM.format("Left"), "Arm", sleeve(0.84, False), ROT)
    made.pair(ARM + "/Forearm", "Forearm", forearm(), ROT).pair(ARM + "/Forearm/Hand", "Hand", bigger(hand()),
                                                                shade(ROT, -0.08), handed=True)
    made.pair(LEG, "Thigh", thigh(), "#68665a").shared(LEG.format("Left") + "/Shin", "ZombieShin", torn_leg("#68665a"))
    made.shared(LEG.format("Right") + "/Shin", "ZombieShinTorn", torn_leg("#68665a", -0.16))
    return made.pair(LEG + "/Shin/Foot", "Foot", bare_leg(), ROT, handed=True)


def paint(skin, color):
    """The skin, all in one colour."""
    part = Skin()
    part.faces = [(color, corners) for _, corners in skin.faces]
    return part


def bones(name, chest=None, hat=None, hips=None):
    made = Outfit(name)
    cage, face, low = rib_cage(), skull(), hip_bones()
    if chest:
        chest(cage)
    if hat:
        face.put(hat)
    if hips:
        low.put(hips)
    for joint, skin, plain in (("Hips", low, hips), ("Hips/Torso", cage, chest), ("Hips/Torso/Head", bigger(face,
                                                                                                            1.1), hat)):
        made.own(joint, skin) if plain else made.shared(joint, "Bones" + joint.split("/")[-1], skin)
    made.pair(ARM, "BoneArm", bone(0.29)).pair(ARM + "/Forearm",
                                               "BoneForearm", two_bones(0.28)).pair(ARM + "/Forearm/Hand", "BoneHand",
                                                                                    bone_hand(), handed=True)
    return made.pair(LEG, "BoneThigh",
                     bone(0.41, 0.020)).pair(LEG + "/Shin", "BoneShin",
                                             two_bones(0.40, 0.014)).pair(LEG + "/Shin/Foot", "BoneFoot", bone_foot(),
                                                                          handed=True)


def masked(name, wood, paint_, feathers, band, chief=False, back=None):
    chest = masked_chest(paint_, band, chief)
    if back:
        back(chest)
    face = masked_head(mask(wood, paint_, feathers, chief, 0.14 if chief else 0.125, 1.1 if chief else 1.0))
    made = Outfit(name).own("Hips", straw(pelvis(MAN, HIDE),
                                          "#b5493a" if chief else "#c2a45c")).own("Hips/Torso",
                                                                                  chest).own("Hips/Torso/Head", face)
    made.pair(ARM, "ArmBanded", banded(sleeve(0.88, False), -0.15, "#cdb78a", 0.062),
              HIDE).pair(ARM + "/Forearm", "ForearmBanded", banded(forearm(), -0.25, "#cdb78a", 0.040, 0.07), HIDE)
    made.pair(ARM + "/Forearm/Hand", "Hand", bigger(hand()), shade(HIDE, 0.1),
              handed=True).pair(LEG, "Thigh", thigh(), HIDE)
    ankle = Skin().loft([
        ring(-0.415, 0.036, 0.038, 0.044),
        ring(-0.300, 0.040, 0.042, 0.054),
        ring(-0.140, 0.056, 0.055, 0.072),
        ring(-0.030, 0.056, 0.060),
        ring(0.030, 0.044, 0.048)
    ], WHITE, 8)
    for i in range(8):  # straw below the knees
        a = math.tau * i / 8
        ankle.tube([(0.052 * math.sin(a), -0.13, 0.058 * math.cos(a), 0.020, 0.007),
                    (0.080 * math.sin(a), -0.27, 0.090 * math.cos(a) - 0.004, 0.024, 0.005)],
                   ("#ffe9ae", "#f0d08a")[i % 2], 4, (math.sin(a), 0.2, math.cos(a)))
    return made.pair(LEG + "/Shin", "ShinStraw", ankle, HIDE).pair(LEG + "/Shin/Foot", "Foot", bare_leg(),
                                                                   shade(HIDE, 0.1), handed=True)


def giant(name, skins):
    chest, face, hips, arm, lower, fist, leg, low, sole = skins
    made = Outfit(name).own("Hips", hips).own("Hips/Torso", chest).own("Hips/Torso/Head", face)
    for joint, kind, skin, handed in ((ARM, "Arm", arm, False), (ARM + "/Forearm", "Forearm", lower, False),
                                      (ARM + "/Forearm/Hand", "Hand", fist, True), (LEG, "Thigh", leg, False),
                                      (LEG + "/Shin", "Shin", low, False), (LEG + "/Shin/Foot", "Foot", sole, True)):
        made.pair(joint, name + kind, skin, handed=handed)
    return made


def foes():
    *troll_skins, club = troll()
    ivory = "#e8e0c8"
    chief = "#e0552e"
    scarf = bandana("#c23b2e")
    return [
        dead(),
        bones("Bones"),
        bones("BonesSailor", sailor_rags,
              Skin().put(bandana("#8d2f2a"), (0, 0.004, -0.002))),
        bones(
            "BonesCaptain", captain_coat, tricorn(),
            paint(
                torn([ring(-0.20, 0.17, 0.15, 0.15),
                      ring(-0.06, 0.160, 0.13, 0.135),
                      ring(0.07, 0.146, 0.114, 0.12)], "#2f3b52", lambda angle, row: abs(angle) < 30, low=0.05, seed=3),
                "#28334a")),
        bones("BonesArcher", quiver, hood("#3d5a46")),
        bones("BonesBomber", None, scarf),
        masked("Masked", "#a3402e", "#f0e6cc", (ivory, chief, ivory, chief, ivory), "#f0e6cc"),
        masked("MaskedArcher", "#d8a93a", "#2f4a8a", (ivory, "#4f86a8", "#4f86a8", ivory), "#2f4a8a", back=quiver),
        masked("MaskedChief", "#2d2624", chief, (ivory, chief, "#e8b04a", chief, "#e8b04a", chief, ivory), chief, True),
        giant("Troll", troll_skins),
        giant("StoneGiant", stone_giant()),
    ]


def beast(name, skins):
    """An outfit from skins by joint; those given as (name, skin) are shared by several joints."""
    made = Outfit(name)
    for joint, skin in skins.items():
        if isinstance(skin, tuple):
            made.shared(joint, name + skin[0], skin[1])
        else:
            made.own(joint, skin)
    return made


def darker(name, kind, head, tint):
    """The same skins with a different tint, and a different head."""
    made = beast(kind.name, kind.skins)
    made.parts = {joint: (skin, mesh, tint) for joint, (skin, mesh, _) in made.parts.items()}
    made.name = name
    return made.own("Body/Neck/Head", head.skins["Body/Neck/Head"])


def beasts():
    violet = "#5a4164"
    return [
        darker("BlackWolf", wolf(), wolf("#3d4046", "#232529", "#5c5d5f", "#ffd24a"), "#7e8088"),
        darker("BlackBoar", boar(), boar("#332b28", "#1c1715", "#3f3531", "#ff5a2e"), "#6b7078"),
        darker("BlackBear", bear(), bear("#35292a", "#211a1a", "#443636", "#e8a23a"), "#84909e"),
    ] + [beast(one.name, one.skins) for one in (wolf(), boar(), deer(), bear(), tiger(), fox(), rabbit())] + [
        beast("Hen", hen()),
        beast("Crab", crab()),
        beast("ChestCrab", crab("#4d7a86", "#a9c0bb", "#86a9ac", chest_on)),
        beast("KingCrab", crab(violet, "#9a7f94", "#c06f7a", spikes_on, "#ff6a3a", 1.35)),
    ]


def single():
    """Skins that belong to no outfit: the foes' weapons, and the kraken."""
    return {
        "Spear": spear(), "Shield": shield(), "SpikedClub": spiked_club(), "Cutlass": cutlass(),
        "BoardingAxe": boarding_axe(), "TreeClub": troll()[-1], **kraken()
    }


def write(outfits):
    skins = single()
    for outfit in outfits:
        for name, skin, _ in outfit.parts.values():
            skins.setdefault(name, skin)
    note = "// Made by tools/figures/make_figures.py: change it there."
    lines, facets = [], 0
    for name in sorted(skins):
        points, patches = skins[name].data()
        facets += sum(len(corners) for corners in patches.values())
        lines.append(
            f'"{name}": {{"type": "FacetMesh", "points": "{" ".join(str(v) for point in points for v in point)}", "patches": [\n    '
            + ",\n    ".join(
                f'{{"color": "{color}", "facets": "{" ".join(str(i) for corners in found for i in corners)}"}}'
                for color, found in patches.items()) + "\n]}")
    folder = DATA / "config" / "creatures"
    (folder / "Skins.json").write_text(note + "\n{\n" + ",\n".join(lines) + "\n}\n")
    lines = []
    for outfit in outfits:
        parts = [
            f'{{"joint": "{joint}", "mesh": "Skins/{name}"' + (f', "color": "{color}"' if color != WHITE else "") + "}"
            for joint, (name, _, color) in outfit.parts.items()
        ]
        lines.append(f'"{outfit.name}": {{"type": "Outfit", "parts": [\n    ' + ",\n    ".join(parts) + "\n]}")
    (folder / "Outfits.json").write_text(note + "\n{\n" + ",\n".join(lines) + "\n}\n")
    print(f"{len(outfits)} outfits of {len(skins)} skins with {facets} facets")


def write_portraits(figures):
    lines = []
    for icon, figure in figures.items():
        skins = {
            joint: paint(skin, color) if color != WHITE else skin
            for joint, (_, skin, color) in figure.parts.items()
        }
        seen = [(skins["Hips/Torso/Head"], (0, 0, 0)), (skins["Hips/Torso"], (0, -0.56, 0)),
                (skins[ARM.format("Left")], (-0.2, -0.13, 0)), (skins[ARM.format("Right")], (0.2, -0.13, 0))]
        lines.append(f'    "{icon}": [\n        ' +
                     ",\n        ".join(f'"{shape}"' for shape in portrait(seen, middle=(0, 0.1), high=0.52)) +
                     "\n    ]")
    (DATA / "icons" / "portraits.json").write_text('{"icons": {\n' + ",\n".join(lines) + "\n}}\n")


if __name__ == "__main__":
    write_portraits({"avatar-man": castaway("CastawayMan", False), "avatar-woman": castaway("CastawayWoman", True)})
    write(folk() + foes() + beasts())
