#!/usr/bin/env python3
"""Draws the sprites that are variations of few parts: packs, gift boxes, chests, coins.

  tools/make_pictures.py [folder]     writes assets/sprites/*.svg
"""
import math
import pathlib
import re
import sys

YARNS = {  # body, dark
    "Red": ("EE2323", "A31225"), "Coral": ("FA7A78", "C0444F"), "DarkFuschia": ("B0126F", "6B0846"),
    "Pink": ("F09FD0", "C9589E"), "PastelPink": ("FFC6D2", "DB7F97"), "Orange": ("FF8D0A", "C4520A"),
    "Yellow": ("FFE040", "DB9A0A"), "Bej": ("CDB47C", "8F7440"), "ChocolateMilk": ("B98D76", "7B5040"),
    "Brown": ("65290A", "3A1404"), "Green": ("078A50", "045637"), "ForestGreen": ("1C4D33", "0B2B1B"),
    "Mint": ("70E6C6", "259C80"), "Black": ("201C26", "5A5470"), "Blue": ("147DFF", "0F4CB5"),
    "Indigo": ("4139E0", "241C92"), "Purple": ("5E14A0", "380A6B"), "Navy": ("142060", "0A1038")}

FELTS = {  # top, face, lip: as buttons and panels have them
    "green": ("56D673", "25B04F", "117434"), "blue": ("74A6FF", "3F7BF2", "2149A8"),
    "red": ("FF7F80", "F0434E", "A31A33"), "gold": ("FFD864", "FFB41F", "B8640A"),
    "purple": ("AC82FA", "8250DF", "4E2799"), "grey": ("D5DBF5", "A3ADD6", "5A6390"),
    "cream": ("FFF9EC", "F3E0BC", "C9A87A"), "bronze": ("E9A26B", "B9683A", "6E3618"),
    "silver": ("EEF2FF", "AEB9DE", "5F6B97"), "wood": ("E0A764", "C98A4B", "8A5527"),
    "mint": ("A5F2DC", "55CFAE", "1F8A70"), "sky": ("C3D8FF", "93B7FB", "4C74C9"), "rose": ("FFD0DE", "F59DB8", "B9557A")}


def mix(a, b, part):
    return "%02X%02X%02X" % tuple(
        round(int(a[i:i + 2], 16) * (1 - part) + int(b[i:i + 2], 16) * part) for i in (0, 2, 4))


def circle(x, y, r, ry=None):
    ry = ry or r
    return f"M{x - r:.1f} {y:.1f}A{r:.1f} {ry:.1f} 0 1 1 {x + r:.1f} {y:.1f}A{r:.1f} {ry:.1f} 0 1 1 {x - r:.1f} {y:.1f}Z"


def box(x, y, w, h, r):
    return (f"M{x + r:.1f} {y:.1f}H{x + w - r:.1f}A{r:.1f} {r:.1f} 0 0 1 {x + w:.1f} {y + r:.1f}V{y + h - r:.1f}"
            f"A{r:.1f} {r:.1f} 0 0 1 {x + w - r:.1f} {y + h:.1f}H{x + r:.1f}A{r:.1f} {r:.1f} 0 0 1 {x:.1f} {y + h - r:.1f}"
            f"V{y + r:.1f}A{r:.1f} {r:.1f} 0 0 1 {x + r:.1f} {y:.1f}Z")


def star(x, y, r, inner=0.52, points=5):
    places = []
    for i in range(points * 2):
        a, s = math.pi * i / points - math.pi / 2, r if i % 2 == 0 else r * inner
        places.append(f"{x + s * math.cos(a):.1f} {y + s * math.sin(a):.1f}")
    return "M" + "L".join(places) + "Z"


class Picture:
    """Pieces of felt, one on the other, each with its lip below it and, if it is large enough, a seam."""

    def __init__(self, width=96, height=96, pattern=False):
        self.width, self.height, self.pattern, self.parts, self.colors = width, height, pattern, [], {}

    def blend(self, top, bottom, y0, y1):
        return f"url(#{self.colors.setdefault((top, bottom, round(y0), round(y1)), f'g{len(self.colors)}')})"

    def raw(self, text):
        self.parts.append(text)

    def fill(self, path, color, opacity=1, more=""):
        if self.pattern:
            return
        self.raw(f'<path d="{path}" fill="{color if color.startswith("url") else "#" + color}"'
                 + (f' fill-opacity="{opacity}"' if opacity < 1 else "") + more + "/>")

    def line(self, path, color, width, opacity=1, dash=None):
        if self.pattern:
            color, width, opacity, dash = "C9A87A", min(width, 3), 1, None
        self.raw(f'<path d="{path}" fill="none" stroke="#{color}" stroke-width="{width}" stroke-linecap="round" '
                 'stroke-linejoin="round"' + (f' stroke-opacity="{opacity}"' if opacity < 1 else "")
                 + (f' stroke-dasharray="{dash}"' if dash else "") + "/>")

    def felt(self, path, felt, drop=5, seam=None, y=(8, 88)):
        top, face, lip = FELTS[felt] if isinstance(felt, str) else felt
        if self.pattern:  # cut out along the solid line, sew along the dashed one
            self.raw(f'<path d="{path}" fill="#FBE9CB" stroke="#C9A87A" stroke-width="3" stroke-linejoin="round"/>')
            return
        if drop:
            self.raw(f'<path d="{path}" fill="#{lip}" transform="translate(0 {drop})"/>')
        self.fill(path, self.blend(top, face, *y))
        if seam:
            self.line(seam, "FFFFFF", 2.2, 0.6, "5 4")

    def write(self, folder, name):
        defs = "".join(
            f'<linearGradient id="{key}" gradientUnits="userSpaceOnUse" x1="0" y1="{y0}" x2="0" y2="{y1}">'
            f'<stop offset="0" stop-color="#{top}"/><stop offset="1" stop-color="#{bottom}"/></linearGradient>'
            for (top, bottom, y0, y1), key in self.colors.items())
        text = (f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {self.width} {self.height}">\n'
                + (f"<defs>{defs}</defs>\n" if defs else "") + "\n".join(self.parts) + "\n</svg>\n")
        (folder / f"{name}.svg").write_text(re.sub(r"(\d)\.0(?=[ \"A-Za-z])", r"\1", text))


# ---- Things that hold gifts, 96 x 96. Each in two parts, so that it can be opened ----


def ribbon(p, x, y, felt="gold"):
    for side in (-1, 1):
        p.felt(f"M{x} {y}C{x + side * 6} {y - 20} {x + side * 30} {y - 20} {x + side * 26} {y - 4}C{x + side * 24} {y + 6} {x + side * 8} {y + 4} {x} {y}Z", felt, 2, y=(y - 18, y + 4))
    p.felt(box(x - 7, y - 8, 14, 14, 5), felt, 2, y=(y - 8, y + 6))


def inside(p, felt):
    """What one sees when the cover is off."""
    p.fill(circle(48, 45, 35, 7), felt[2])
    p.fill(circle(48, 46.5, 31, 5), mix(felt[2], "17122B", 0.55))
    p.fill(circle(48, 48.5, 22, 2.6), "FFE06B", 0.55)


def gift_box(p, felt, part):
    if part != "cover":
        p.felt(box(13, 42, 70, 43, 9), felt, 5, y=(36, 86))
        p.felt(box(40, 42, 16, 43, 1), "gold", 0, y=(38, 86))
        inside(p, FELTS[felt])
    if part != "box":
        p.felt(box(7, 27, 82, 21, 8), felt, 5, "M15 37.5H37M59 37.5H81", y=(24, 48))
        p.felt(box(40, 27, 16, 21, 1), "gold", 0, y=(20, 48))
        ribbon(p, 48, 25)


def chest(p, felt, marks, part):
    trim = "gold" if felt != "gold" else "red"
    if part != "lid":
        p.felt(box(9, 46, 78, 38, 8), felt, 5, y=(40, 88))
        for x in (16, 70):
            p.felt(box(x, 46, 10, 38, 1), trim, 0, y=(40, 88))
        inside(p, FELTS[felt])
    if part != "box":
        p.felt("M7 48V36C7 20 20 12 34 12H62C76 12 89 20 89 36V48C89 50 88 51 86 51H10C8 51 7 50 7 48Z", felt, 4, y=(12, 54))
        for x in (16, 70):
            p.felt(f"M{x} 51V{19 if x == 16 else 17}L{x + 10} {15 if x == 16 else 21}V51Z", trim, 0, y=(12, 54))
        p.felt(box(39, 40, 18, 22, 6), trim, 3, y=(38, 62))
        p.fill(circle(48, 49, 3.4), FELTS[trim][2])
        for i in range(marks):  # the stage: as many stitches
            p.line(f"M{48 - (marks - 1) * 4 + i * 8} 22V30", "FFFFFF", 4, 0.95)


def pack(p, felt, stars, part):
    if part != "bottom":
        p.felt("M20 30V10L26 14L32 9L38 14L44 9L50 14L56 9L62 14L68 9L76 12V30Z", felt, 0, "M26 23H70", y=(6, 86))
    if part != "top":
        p.felt("M20 30H76V82L70 87L64 82L58 87L52 82L46 87L40 82L34 87L28 82L20 86Z", felt, 3, "M26 74H70", y=(6, 86))
        p.felt(box(27, 35, 42, 33, 8), "cream", 0, y=(35, 68))
        for i in range(stars):
            x = 48 + (i - (stars - 1) / 2) * 13.5
            p.felt(star(x, 52, 8.6 if stars < 3 else 7.4), "gold", 1.5, y=(44, 60))


def coins(p, places, holder=None):
    for x, y, r in places:
        s = r / 41
        p.fill(circle(x, y + 5 * s, r), "C8700A")
        p.fill(circle(x, y, r), p.blend("FFE680", "FFB31F", y - r, y + r))
        p.fill(circle(x, y, 31 * s), "E8930F")
        p.fill(circle(x, y + 2 * s, 29 * s), p.blend("FFC02E", "FFD75C", y - r / 2, y + r / 2))
        for dx in (-9.5, 9.5):
            for dy in (-8.5, 10.5):
                p.fill(circle(x + dx * s, y + dy * s, 5.6 * s), "B8640A")
    if holder:
        holder(p)


def basket(p):
    p.felt("M12 52H84L76 86Q75 89 71 89H25Q21 89 20 86Z", "wood", 4, "M22 64H74M25 76H71", y=(50, 90))
    p.felt(box(7, 48, 82, 11, 5), "wood", 3, y=(46, 60))


def pouch(p):
    p.felt("M26 44C2 66 6 90 26 90H70C90 90 94 66 70 44Z", "red", 3, "M24 76H72", y=(44, 90))
    p.felt(box(23, 39, 50, 10, 5), "gold", 3, y=(38, 50))


def coin_chest(p):
    p.felt(box(8, 50, 80, 36, 7), "wood", 5, "M16 78H80", y=(46, 88))
    p.felt(box(38, 48, 20, 20, 5), "gold", 3, y=(48, 68))


def barrow(p):
    p.felt("M4 48H92L82 78H14Z", "blue", 4, "M14 58H82", y=(48, 80))
    for x in (28, 68):
        p.felt(circle(x, 82, 10), "wood", 3, y=(72, 92))
        p.fill(circle(x, 82, 3.4), "FFF6E6")


HEAP = [(26, 44, 16), (70, 44, 16), (48, 40, 18), (36, 28, 16), (60, 28, 16)]
COINS = [([(34, 54, 26), (64, 42, 26)], None), ([(26, 60, 21), (70, 60, 21), (48, 38, 24)], None), (HEAP[:3] + [(48, 24, 16)], pouch),
         (HEAP, basket), (HEAP + [(48, 16, 14)], coin_chest), (HEAP + [(48, 14, 15), (16, 40, 12), (80, 40, 12)], barrow)]


def make_holders(folder):
    def each(name, draw, args, parts):
        for part in ("", *parts):
            p = Picture()
            draw(p, *args, part)
            p.write(folder, name + ("-" + part if part else ""))

    for felt in ("red", "blue", "green"):
        each(f"box-{felt}", gift_box, (felt,), ("box", "cover"))
    for i, felt in enumerate(("blue", "purple", "gold")):
        each(f"pack-{('common', 'rare', 'epic')[i]}", pack, (felt, i + 1), ("top", "bottom"))
    for i, felt in enumerate(("wood", "bronze", "silver", "purple", "gold")):
        each(f"chest-{i + 1}", chest, (felt, i + 1), ("box", "lid"))
    for i, (places, holder) in enumerate(COINS):
        p = Picture()
        coins(p, places, holder)
        p.write(folder, f"coins-{i + 1}")


# ---- Icons of the features around the levels ----


def clock_face(p, x, y, r):
    for side in (-1, 1):
        p.felt(circle(x + side * r * 0.68, y - r * 0.82, r * 0.3), "blue", 2, y=(y - r * 1.2, y))
    p.felt(circle(x, y, r), "blue", 4, y=(y - r, y + r))
    p.fill(circle(x, y, r * 0.74), "FFFFFF")
    p.line(f"M{x} {y - r * 0.42:.1f}V{y}L{x + r * 0.32:.1f} {y + r * 0.2:.1f}", "17122B", r * 0.16)


def plus(p, x, y, r):
    p.felt(circle(x, y, r), "green", 3, y=(y - r, y + r))
    p.line(f"M{x - r / 2} {y}H{x + r / 2}M{x} {y - r / 2}V{y + r / 2}", "FFFFFF", r * 0.34)


def spool(p, felt, mark):
    p.felt(box(18, 14, 60, 14, 6), "wood", 4, y=(12, 30))
    p.felt(box(18, 70, 60, 14, 6), "wood", 5, y=(66, 88))
    p.felt(box(24, 28, 48, 43, 6), felt, 0, y=(26, 72))
    for y in (35, 43, 51, 59, 66):
        p.line(f"M26 {y + 3}L70 {y - 3}", FELTS[felt][2], 2.6, 0.55)
    if mark:
        p.felt(star(48, 50, 15), "gold", 2, y=(34, 66))


def no_ads(p):
    p.felt(box(8, 20, 80, 54, 10), "purple", 5, y=(18, 78))
    p.fill(box(15, 27, 66, 40, 5), "FFF6E6")
    p.line("M27 58L35 36L43 58M30 51H40M53 36V58H57C70 58 70 36 57 36Z", "4E2799", 5)
    p.line("M17 78L79 14", "FFFFFF", 15)
    p.line("M17 78L79 14", "F0434E", 9)


def season_pass(p):
    p.felt("M14 24H82C86 24 88 26 88 30V40C80 40 80 56 88 56V66C88 70 86 72 82 72H14C10 72 8 70 8 66V56C16 56 16 40 8 40V30C8 26 10 24 14 24Z", "gold", 5, "M66 30V66", y=(22, 76))
    p.felt(star(40, 49, 17), "purple", 2, y=(30, 66))


def golden_piece(p):
    p.felt("M14 30C14 24 18 20 24 20H38C32 6 60 6 54 20H70C76 20 80 24 80 30V42C94 36 94 64 80 58V74C80 80 76 84 70 84H24C18 84 14 80 14 74V58C26 62 26 38 14 42Z", "gold", 5, "M24 29H68M24 75H68", y=(10, 86))
    p.fill(star(47, 52, 14), "FFF6CF")


def album_piece(p):
    p.felt(box(12, 12, 72, 70, 8), "cream", 5, y=(10, 84))
    p.felt(box(20, 20, 56, 54, 4), "sky", 0, "M25 62C38 50 52 52 71 60", y=(20, 74))
    p.felt(star(48, 44, 15), "gold", 2, y=(28, 60))


def compass(p):
    p.felt(circle(48, 14, 8), "gold", 0, y=(6, 22))
    p.felt(circle(48, 50, 37), "gold", 5, y=(13, 87))
    p.fill(circle(48, 50, 28), "FFF6E6")
    p.fill("M64 32L54 56L42 44Z", "F0434E")
    p.fill("M32 68L54 56L42 44Z", "3B4591")
    p.fill(circle(48, 50, 4.5), "FFD864")


def quests(p):
    p.felt(box(15, 12, 66, 76, 9), "wood", 4, y=(10, 90))
    p.fill(box(22, 21, 52, 60, 5), "FFF6E6")
    p.felt(box(33, 6, 30, 16, 6), "silver", 3, y=(5, 24))
    for y, done in ((36, 1), (52, 1), (68, 0)):
        p.line(f"M44 {y}H67", "B9A98C", 5)
        if done:
            p.line(f"M28 {y}L32 {y + 4}L38 {y - 4}", "25B04F", 5)
        else:
            p.line(box(28.5, y - 4.5, 9, 9, 2), "B9A98C", 3)


def flame(p):
    p.felt("M50 6C56 24 82 34 82 60C82 78 66 90 48 90C30 90 14 78 14 60C14 46 24 40 26 26C34 30 38 36 38 42C46 34 50 20 50 6Z", ("FF9A5C", "F0434E", "A31A33"), 3, y=(6, 90))
    p.felt("M50 44C54 54 66 58 66 70C66 80 58 86 48 86C38 86 30 80 30 70C30 62 36 58 38 52C42 54 44 56 44 60C48 56 50 50 50 44Z", "gold", 0, y=(44, 86))


def price_tag(p):
    p.felt("M40 10H78C84 10 88 14 88 20V56L54 88C50 92 44 92 40 88L10 58C6 54 6 48 10 44Z", "red", 4, "M42 18H76M80 24V52", y=(10, 90))
    p.fill(circle(72, 26, 6), "A31A33")
    p.felt(star(46, 52, 19), "gold", 2, y=(34, 70))


def clover(p):
    p.line("M50 52Q52 76 66 88", "117434", 8)
    for x, y in ((30, 30), (66, 30), (30, 62), (66, 62)):
        p.felt(circle(x, y, 19), "green", 4, circle(x, y, 11), y=(y - 19, y + 19))
    p.felt(circle(48, 46, 9), "gold", 0, y=(37, 55))


def white(path, width):
    return lambda p: p.line(path, "FFFFFF", width)


ICONS = {"time-booster": lambda p: (clock_face(p, 42, 50, 33), plus(p, 74, 74, 17)), "no-ads": no_ads, "season-pass": season_pass,
         "golden-piece": golden_piece, "album-piece": album_piece, "token-day": lambda p: spool(p, "blue", False), "token-week": lambda p: spool(p, "purple", True),
         "compass": compass, "quests": quests, "flame": flame, "price-tag": price_tag, "clover": clover,
         "swap": white("M20 34H72L58 20M76 62H24L38 76", 11), "next": white("M36 20L64 48L36 76", 15)}


def patch_seams(p):
    """Between the nine patches, and around them."""
    for at in (80, 160):
        for path in (f"M{at} 2V238", f"M2 {at}H238"):
            p.line(path, "C9A87A", 5, 0.55)
            p.line(path, "FFFFFF", 3, 0.95, "9 8")


def make_icons(folder):
    p = Picture(240, 240)
    patch_seams(p)
    p.write(folder, "patch-seams")
    for name, draw in ICONS.items():
        p = Picture()
        draw(p)
        p.write(folder, name)


if __name__ == "__main__":
    target = pathlib.Path(sys.argv[1] if len(sys.argv) > 1 else pathlib.Path(__file__).parent.parent / "assets/sprites")
    make_holders(target)
    make_icons(target)
