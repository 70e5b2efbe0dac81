#!/usr/bin/python3
"""Takes the pictures of the album's cards and mascots: assets/sprites/card-*.webp and mascot-*.webp.

    tools/make_season_pictures.py                  of all seasons
    tools/make_season_pictures.py season_2         of one
    tools/make_season_pictures.py --sheet out.png  and shows them in rows, large and at 90 pixels

The figures are those of assets/templates/season, drawn by the game itself: build it first (./play). A card stands on a
felt patch in the colour that its template names as "ground", before what grows in its season (GROUNDS). Its second
picture is the sewing pattern, for what isn't collected yet: cut along the lines, sew along the dashes.

Needs Pillow and numpy (Debian: python3-pil python3-numpy).
"""
import argparse
import json
import math
import os
import re
import shutil
import subprocess
import sys
from pathlib import Path

import numpy as np
from PIL import Image, ImageFilter

sys.dont_write_bytecode = True
from make_pictures import FELTS, Picture, circle, mix, star  # noqa: E402

HOME = Path(__file__).resolve().parents[1]
SPRITES = HOME / "assets/sprites"
SIZE, SHOT = 512, 768  # pixels of a picture, and of the photo that it is made of
UNITS, COLUMNS = 270, 4  # of the canvas


def read(path):
    """An authored file: JSON with comments."""
    return json.loads(re.sub(r'("(?:\\.|[^"\\])*")|//[^\n]*', lambda m: m[1] or "", path.read_text()))


# What is behind the figures: the same felt hills with stitches, and something of the season


def snow(p):
    for x, y, r in ((30, 36, 9), (206, 30, 11), (24, 110, 6), (216, 104, 7)):
        p.fill(star(x, y, r, 0.45, 4), "FFFFFF", 0.7)


def meadow(p):
    for x, y, r in ((28, 36, 9), (208, 30, 10), (20, 112, 6.5), (220, 106, 7.5), (26, 214, 9), (212, 208, 10)):
        for i in range(5):
            turn = i * math.tau / 5 + x
            p.fill(circle(x + r * 0.8 * math.cos(turn), y + r * 0.8 * math.sin(turn), r * 0.62), "FFFFFF", 0.75)
        p.fill(circle(x, y, r * 0.5), "FFD23C")


def shore(p):
    for x, y, r in ((28, 36, 10), (210, 32, 11), (24, 214, 10), (214, 208, 11)):
        arms = (math.tau * (i / 5 + x / 99) for i in range(5))
        p.line("".join(f"M{x} {y}L{x + r * math.cos(arm):.1f} {y + r * math.sin(arm):.1f}" for arm in arms), "FFFFFF", 7, 0.75)
    for x, y, r in ((20, 108, 5), (32, 120, 3), (222, 104, 5.5), (211, 118, 3)):
        p.fill(circle(x, y, r), "FFFFFF", 0.7)


def leaves(p):
    for x, y, r, turn in ((30, 38, 15, 0.6), (206, 32, 16, -0.7), (20, 112, 11, 1.8),
                          (221, 106, 12, 2.6), (28, 213, 15, -0.4), (211, 208, 16, 1.1)):
        def at(along, across):
            return (f"{x + r * (along * math.cos(turn) - across * math.sin(turn)):.1f} "
                    f"{y + r * (along * math.sin(turn) + across * math.cos(turn)):.1f}")
        p.fill(f"M{at(-0.8, 0)}C{at(-0.4, -0.9)} {at(0.4, -0.7)} {at(1, 0)}C{at(0.4, 0.7)} {at(-0.4, 0.9)} {at(-0.8, 0)}Z", "FFFFFF", 0.75)
        p.line(f"M{at(-1.2, 0)}L{at(0.5, 0)}", "FFA63D", r * 0.12)


GROUNDS = {"season_1": snow, "season_2": meadow, "season_3": shore, "season_4": leaves}


def ground(felt, motif):
    p = Picture(240, 240)
    top, face, lip = FELTS[felt]
    p.fill("M0 0H240V240H0Z", p.blend(mix(top, "FFFFFF", 0.2), face, 0, 240))
    p.fill("M0 176C60 146 100 150 140 172C180 192 216 184 240 168V240H0Z", mix(face, lip, 0.35), 0.55)
    p.line("M0 186C60 156 100 160 140 182C180 202 216 194 240 178", "FFFFFF", 3.4, 0.65, "11 8")
    motif(p)
    return p


# The photos


def cell(index, behind, figure, height, low, from_above, parts={}):
    """A figure of which `height` units are seen, from `low` on, and from so many degrees above."""
    scale = UNITS / height
    return {"name": f"Cell{index}", "parts": {"Clip": {}},
            "rect": {"at": "top left", "size": [UNITS, UNITS], "move": [index % COLUMNS * UNITS, -(index // COLUMNS) * UNITS]},
            "children": [
                {"name": "Behind", "rect": "fill", "parts": {"Image": behind}},
                {"name": "Figure", "rect": "fill", "parts": {"Figure": {}}, "children": [
                    {"name": "Ground", "rect": {"at": "bottom", "size": [0, 0], "move": [0, -low * scale]}, "parts": parts, "rotation": [-from_above, 0, 0],
                     "children": [{"template": figure, "scale": scale}]}]}]}


def photos(cells, sprites):
    """One picture for each cell. The game runs in a folder whose assets are ours, but for this scene and its sprites."""
    folder = HOME / "build/pictures"
    shutil.rmtree(folder, ignore_errors=True)
    (folder / "assets/scenes").mkdir(parents=True)
    (folder / "assets/sprites").mkdir()
    for one in (HOME / "assets").iterdir():
        if one.name not in ("scenes", "sprites"): (folder / "assets" / one.name).symlink_to(one)
    (folder / "fonts").symlink_to(HOME / "build/fonts")
    os.link(HOME / "build/tovrifen", folder / "tovrifen")
    for name, picture in sprites.items(): picture.write(folder / "assets/sprites", name)
    rows = -(-len(cells) // COLUMNS)
    scene = {"name": "pictures", "children": [
        {"name": "Camera", "parts": {"Camera": {}}},
        {"template": "Screen", "parts": {"CanvasScaler": {"referenceSize": [UNITS * COLUMNS, UNITS * rows]}}, "children": cells}]}
    (folder / "assets/scenes/pictures.json").write_text(json.dumps(scene))
    subprocess.run([folder / "tovrifen", "--scene", "pictures", "--size", f"{SHOT * COLUMNS}x{SHOT * rows}",
                    "--shot", folder / "shot.png", "--data", folder / "data"], check=True)
    shot = Image.open(folder / "shot.png").convert("RGB")
    return [shot.crop((x, y, x + SHOT, y + SHOT)) for i in range(len(cells))
            for x, y in [(i % COLUMNS * SHOT, i // COLUMNS * SHOT)]]


def pattern(outlines):
    """From a photo on which each piece of cloth has a colour of its own."""
    color = np.asarray(outlines).astype(int)
    edge = np.zeros(color.shape[:2], bool)
    edge[:, 1:] |= np.abs(np.diff(color, axis=1)).max(2) > 24
    edge[1:] |= np.abs(np.diff(color, axis=0)).max(2) > 24
    cut = Image.fromarray(np.uint8(edge) * 255).filter(ImageFilter.MaxFilter(7))
    inside = Image.fromarray(np.uint8(~edge) * 255).filter(ImageFilter.MinFilter(29))
    seam = np.asarray(inside.filter(ImageFilter.MaxFilter(7))) & ~np.asarray(inside)
    y, x = np.mgrid[:SHOT, :SHOT] - SHOT * 0.5
    seam[np.sin(np.arctan2(y, x) * 50) < 0] = 0
    cloth = Image.fromarray(np.uint8(color.max(2) > 8) * 255)
    picture = Image.new("RGB", (SHOT, SHOT), "#FFF6E6")
    for color, mask in (("#FBE9CB", cloth), ("#DCC197", Image.fromarray(seam)), ("#C9A87A", cut)):
        picture.paste(color, mask=mask.filter(ImageFilter.GaussianBlur(1)))
    return picture


def cut_out(on_black, on_white):
    """What is the same before both, as large as there is room."""
    black, white = (np.asarray(one).astype(float) for one in (on_black, on_white))
    alpha = np.clip(255 - (white - black).mean(2, keepdims=True), 0, 255)
    color = np.where(alpha > 0, black * 255 / np.maximum(alpha, 1), 0).clip(0, 255)
    picture = Image.fromarray(np.uint8(np.concatenate([color, alpha], 2)), "RGBA")
    left, top, right, bottom = picture.getbbox()
    side = max(right - left, bottom - top) * 1.04
    x, y = (left + right - side) / 2, (top + bottom - side) / 2
    return picture.transform((SHOT, SHOT), Image.EXTENT, (x, y, x + side, y + side), Image.BICUBIC)


def save(picture, name):
    small = picture.resize((SIZE, SIZE), Image.LANCZOS)
    small.save(SPRITES / f"{name}.webp", quality=88, method=6)
    return small


def take(season):
    cards = [card["id"] for card in season["cardInfoList"]]
    forms = [form["id"] for form in season["mascotCardList"]]
    felts = {}
    for card in cards:
        felts[card] = read(HOME / f"assets/templates/season/CardSnake-{card}.json")["args"].get("ground", "sky")
    motif = GROUNDS[season["seasonId"]]
    sprites = {f"ground-{felt}": ground(felt, motif) for felt in set(felts.values())}
    near, whole = (1.62, 0.2, 13), (2.4, -0.3, 5)
    cells = [cell(i, {"sprite": f"ground-{felts[card]}"}, f"CardSnake-{card}", *near) for i, card in enumerate(cards)]
    for behind in ("#000000", "#FFFFFF"):
        cells += [cell(len(cells) + i, {"color": behind}, f"Mascot-{form}", *whole) for i, form in enumerate(forms)]
    shots = photos(cells, sprites)
    outlines = photos([cell(i, {"color": "#000000"}, f"CardSnake-{card}", *near, {"OutlineColors": {}})
                       for i, card in enumerate(cards)], {})
    pictures = [save(shot, f"card-{card}") for card, shot in zip(cards, shots)]
    patterns = [save(pattern(shot), f"card-{card}-pattern") for card, shot in zip(cards, outlines)]
    black, white = shots[len(cards):len(cards) + len(forms)], shots[len(cards) + len(forms):]
    mascots = [save(cut_out(*pair), f"mascot-{form}") for form, *pair in zip(forms, black, white)]
    return pictures, patterns, mascots


def sheet(seasons):
    """For the eye: each season's cards at 240 and 90 pixels, and its mascot."""
    page = Image.new("RGB", (1480, 980 * len(seasons)), "#6272C6")
    for i, (pictures, patterns, mascots) in enumerate(seasons):
        for size, images, y in ((240, pictures[:6], 0), (240, pictures[6:], 244), (90, pictures, 490), (120, patterns, 584), (240, mascots, 710)):
            for j, one in enumerate(images):
                small = one.resize((size, size), Image.LANCZOS)
                page.paste(small, (j * (size + 3), 980 * i + y), small if small.mode == "RGBA" else None)
    return page


def main():
    options = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    options.add_argument("season", nargs="*")
    options.add_argument("--sheet", type=Path)
    chosen = options.parse_args()
    seasons = read(HOME / "assets/GlobalSettings/CollectionSettings.json")["seasons"]
    made = [take(season) for season in seasons if not chosen.season or season["seasonId"] in chosen.season]
    if chosen.sheet: sheet(made).save(chosen.sheet)


if __name__ == "__main__":
    main()
