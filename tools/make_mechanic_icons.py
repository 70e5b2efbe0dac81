#!/usr/bin/env python3
"""Draws the icons of the mechanics: assets/sprites/mechanic-*.svg, 96 x 96.

  tools/make_mechanic_icons.py [folder]

Each shows the thing as it lies on the board, alone and as large as it goes. A new mechanic is a function in ICONS.
"""
import math
import pathlib
import sys

sys.dont_write_bytecode = True
from make_pictures import YARNS, Picture, box, circle, mix, star  # noqa: E402

THIRD = {"Orange": "FFD596", "Green": "8DE3B0", "Purple": "B78DF0", "Mint": "04757A"}
TEAL = ("5FD3C2", "36AE9E", "1B6F66")
DARK = ("5A5090", "352A5C", "1F173D")
STONE = ("D3D2DC", "A5A4B2", "6C6A80")
JUTE = ("F6DEAE", "DDB877", "9C743A")

DIGITS = {  # 10 wide, 16 high, drawn with a thick pen
    "1": "M2 3L6 0V16", "2": "M0 4C0 -1.5 9 -1.5 9 4C9 8 2 11 0 16H10", "3": "M1 0H9L5 6C11 6 11 16 4 16C2 16 1 15 0 14",
    "5": "M9 0H2L1 7C11 4 12 16 4 16C2 16 1 15 0 14", "8": "M5 0C0 0 0 7 5 7.5C11 8 11 16 5 16C-1 16 -1 8 5 7.5C10 7 10 0 5 0Z",
    "+": "M0 8H10M5 3V13", "?": "M0 4C0 -2 10 -2 10 4C10 8 5 7 5 11M5 16V16.1"}


def letters(p, text, x, y, size, color, pen=3.2, edge=None):
    """Centred on x, y; size is the height."""
    s, step = size / 16, 13.6
    for ink, width in ((edge, pen + 4 / s), (color, pen)) if edge else ((color, pen),):
        for i, sign in enumerate(text):
            left = x + (i * step - (len(text) * step - 3.6) / 2) * s
            p.raw(f'<path transform="translate({left:.1f} {y - size / 2:.1f}) scale({s:.2f})" d="{DIGITS[sign]}" fill="none" '
                  f'stroke="#{ink}" stroke-width="{width:.1f}" stroke-linecap="round" stroke-linejoin="round"/>')


def count(p, text, x, y, r=15):
    """The cream disc that says how many snakes have to come home first."""
    p.felt(circle(x, y, r), "cream", 2.5, y=(y - r, y + r))
    letters(p, text, x, y, r * 1.1, "5E3510")


def bent(*places, steps=26):
    """Places along a cubic curve."""
    def at(t):
        k = ((1 - t) ** 3, 3 * (1 - t) ** 2 * t, 3 * (1 - t) * t * t, t ** 3)
        return tuple(sum(w * q[i] for w, q in zip(k, places)) for i in (0, 1))
    return [at(i / steps) for i in range(steps + 1)]


def straight(x0, y0, x1, y1, steps=20):
    return [(x0 + (x1 - x0) * i / steps, y0 + (y1 - y0) * i / steps) for i in range(steps + 1)]


def lying(x, y, top, right):
    """As a snake lies on the board: from the head upwards, then to the right."""
    bend = 18
    return [*straight(x, y, x, top + bend + 1, 4), *bent((x, top + bend), (x, top + bend * 0.45), (x + bend * 0.45, top), (x + bend, top), steps=10),
            *straight(x + bend + 2, top, right, top, 12)]


def line_of(places):
    return "M" + "L".join(f"{x:.1f} {y:.1f}" for x, y in places)


def body(p, places, yarn, r, end=1.0, others=(), step=None, colors=None, drop=3.5):
    """Yarn of several strands along the places; the last third narrows to the given part."""
    main, dark = colors or YARNS[yarn]
    lengths = [0.0]
    for a, b in zip(places, places[1:]):
        lengths.append(lengths[-1] + math.dist(a, b))
    whole = lengths[-1]

    def side(length, across):
        length = min(max(length, 0), whole)
        i = next(i for i in range(1, len(lengths)) if lengths[i] >= length - 1e-6)
        a, b = places[i - 1], places[i]
        part = (length - lengths[i - 1]) / max(lengths[i] - lengths[i - 1], 1e-6)
        tx, ty = (b[0] - a[0]) / math.dist(a, b), (b[1] - a[1]) / math.dist(a, b)
        wide = r * across * (1 - (1 - end) * max(0, length / whole * 3 - 2))
        return a[0] + (b[0] - a[0]) * part - ty * wide, a[1] + (b[1] - a[1]) * part + tx * wide

    def cap(at, towards, wide):
        angle = math.atan2(towards[1] - at[1], towards[0] - at[0])
        return [(at[0] + wide * math.cos(angle + a * math.pi / 10), at[1] + wide * math.sin(angle + a * math.pi / 10)) for a in range(-4, 5)]

    edge = [side(whole * i / 24, -1) for i in range(25)]
    back = [side(whole * i / 24, 1) for i in range(24, -1, -1)]
    last, first = places[-1], places[0]
    outline = line_of(edge + cap(last, (2 * last[0] - places[-2][0], 2 * last[1] - places[-2][1]), r * end) + back
                      + cap(first, (2 * first[0] - places[1][0], 2 * first[1] - places[1][1]), r)) + "Z"
    top, bottom = min(y for _, y in edge + back), max(y for _, y in edge + back)
    p.felt(outline, (mix(main, "FFFFFF", 0.14), mix(main, dark, 0.16), dark), drop, y=(top, bottom))

    step, slant = step or r * 0.8, r * 0.62
    strands = [None, *others] if others else [None]
    if not others and yarn in THIRD:
        strands = [None, None, (THIRD[yarn], dark)]
    at, i = -slant, 0
    while at < whole + slant:
        def across(where):
            return [side(where + v * slant, v) for v in (-1, -0.6, -0.2, 0.2, 0.6, 1)]
        strand = strands[i % len(strands)]
        if strand and slant <= at and at + step <= whole - slant * 0.4:
            p.fill(line_of(across(at) + across(at + step)[::-1]) + "Z", strand[0])
        if slant * 0.6 <= at <= whole - slant * 0.6:
            p.line(line_of(across(at)), mix(main, dark, 0.8), max(1.4, r * 0.1), 0.75)
        at, i = at + step, i + 1


def pompom(p, x, y, r, yarn):
    main, dark = YARNS[yarn]
    p.felt(circle(x, y, r), (mix(main, "FFFFFF", 0.5), mix(main, "FFFFFF", 0.25), dark), 2, y=(y - r, y + r))


def head(p, x, y, r, yarn, mood="smile", colors=None):
    main, dark = colors or YARNS[yarn]
    p.felt(circle(x, y, r), (mix(main, "FFFFFF", 0.26), mix(main, dark, 0.22), dark), max(2.5, r * 0.11), y=(y - r, y + r))
    for i in (-3, -2, -1, 0, 1, 2, 3):
        half = math.sqrt(1 - (i / 3.8) ** 2) * r * 0.94
        p.line(f"M{x + i * r / 3.8:.1f} {y - half:.1f}Q{x + i * r / 3.1:.1f} {y:.1f} {x + i * r / 3.8:.1f} {y + half:.1f}", mix(main, dark, 0.8), r * 0.045, 0.35)
    for side in (-1, 1):
        ex, ey = x + side * r * 0.41, y - r * 0.1
        p.fill(circle(x + side * r * 0.68, y + r * 0.36, r * 0.15, r * 0.11), "FF8FA0", 0.85)
        if mood == "sleep":
            p.line(f"M{ex - r * 0.26:.1f} {ey:.1f}Q{ex:.1f} {ey + r * 0.3:.1f} {ex + r * 0.26:.1f} {ey:.1f}", mix(dark, "17122B", 0.5), r * 0.12)
            continue
        p.fill(circle(ex, ey + r * 0.03, r * 0.36, r * 0.39), dark, 0.45)
        p.fill(circle(ex, ey, r * 0.34, r * 0.37), "FFFFFF")
        p.fill(circle(ex - side * r * 0.04, ey + r * 0.03, r * 0.24, r * 0.275), "17122B")
        p.fill(circle(ex - side * r * 0.04 - r * 0.09, ey - r * 0.09, r * 0.09), "FFFFFF")
    ink, my = "3A1024", y + r * 0.47
    if mood == "sad":
        p.line(f"M{x - r * 0.2:.1f} {my + r * 0.14:.1f}Q{x:.1f} {my - r * 0.12:.1f} {x + r * 0.2:.1f} {my + r * 0.14:.1f}", ink, r * 0.1)
    elif mood != "none":
        p.line(f"M{x - r * 0.22:.1f} {my:.1f}Q{x:.1f} {my + r * 0.26:.1f} {x + r * 0.22:.1f} {my:.1f}", ink, r * 0.1)


def ring(p, x, y, r, yarn, other=None, thick=0.36):
    """A hole: a ring of yarn round the dark."""
    colors = [YARNS[yarn], YARNS[other or yarn]]
    p.fill(circle(x, y + r * 0.11, r), colors[1][1])
    p.fill(circle(x, y, r), p.blend(mix(colors[0][0], "FFFFFF", 0.16), mix(colors[0][0], colors[0][1], 0.15), y - r, y + r))
    if other:
        p.fill(f"M{x - r:.1f} {y}A{r:.1f} {r:.1f} 0 0 0 {x + r:.1f} {y}Z", p.blend(mix(colors[1][0], "FFFFFF", 0.16), mix(colors[1][0], colors[1][1], 0.15), y, y + r))
    inner, turns = r * (1 - thick), 16
    for i in range(turns):
        a, b = math.tau * (i + 0.2) / turns, math.tau * (i + 1.25) / turns
        c = (a + b) / 2 - 0.1
        half = colors[1 if math.sin(c) > 0 else 0]
        p.line(f"M{x + inner * math.cos(a):.1f} {y + inner * math.sin(a):.1f}Q{x + r * 0.84 * math.cos(c):.1f} {y + r * 0.84 * math.sin(c):.1f} "
               f"{x + r * 0.97 * math.cos(b):.1f} {y + r * 0.97 * math.sin(b):.1f}", mix(*half, 0.8), r * 0.055, 0.8)
    p.fill(circle(x, y, inner), mix(colors[0][1], "17122B", 0.75))
    p.fill(circle(x, y + inner * 0.14, inner * 0.86), "17122B")


def seam(p, x, y, w, h, r):
    """Stitches along the inside of an edge."""
    corners = ((x + w - r, y + r, -90), (x + w - r, y + h - r, 0), (x + r, y + h - r, 90), (x + r, y + r, 180))
    way = [(cx + r * math.cos(math.radians(a + i * 9)), cy + r * math.sin(math.radians(a + i * 9))) for cx, cy, a in corners for i in range(11)]
    way.append(way[0])
    even = []
    for a, b in zip(way, way[1:]):
        even += straight(*a, *b, steps=max(1, round(math.dist(a, b))))[:-1]
    stitches = round(len(even) / 9.5)
    for i in range(stitches):
        p.line(line_of(even[round(i * len(even) / stitches):round((i + 0.55) * len(even) / stitches) + 1]), "FFFFFF", 2.6, 0.75)


def arrow(p, x, y, length, degrees, pen):
    half, tip = length / 2, pen * 1.25
    ends = (f"M{-half + tip * 0.5:.1f} 0H{half - tip * 0.5:.1f}M{half - tip:.1f} {-tip:.1f}L{half:.1f} 0L{half - tip:.1f} {tip:.1f}"
            f"M{-half + tip:.1f} {-tip:.1f}L{-half:.1f} 0L{-half + tip:.1f} {tip:.1f}")
    p.raw(f'<path transform="translate({x} {y}) rotate({degrees})" d="{ends}" fill="none" stroke="#FFFFFF" stroke-width="{pen}" '
          'stroke-linecap="round" stroke-linejoin="round"/>')


def ice(p, x, y, size, inside):
    left, top = x - size / 2, y - size / 2
    p.felt(box(left, top, size, size, size * 0.16), ("C4EBFF", "8ACDF8", "3C8FD0"), 4, y=(top, top + size))
    inside()
    p.fill(box(left, top, size, size, size * 0.16), "8FDBFF", 0.15)
    p.line(box(left + 2.5, top + 2.5, size - 5, size - 5, size * 0.14), "F0FAFF", 4, 0.9)
    p.line(f"M{left + 11} {top + size * 0.72}V{top + size * 0.42}", "FFFFFF", 5, 0.9)
    p.felt(f"M{left - 2} {top + 10}C{left - 2} {top - 6} {left + 16} {top - 6} {x - size * 0.16} {top - 2}C{x} {top - 8} {x + size * 0.2} {top - 6} {x + size * 0.28} {top - 2}"
           f"C{left + size + 2} {top - 6} {left + size + 4} {top + 8} {left + size + 1} {top + 11}C{left + size - 8} {top + 17} {x + size * 0.26} {top + 4} {x + size * 0.12} {top + 12}"
           f"C{x - size * 0.08} {top + 18} {x - size * 0.18} {top + 5} {x - size * 0.28} {top + 12}C{left + 8} {top + 18} {left - 1} {top + 17} {left - 2} {top + 10}Z", ("FFFFFF", "F2FAFF", "8FCBEF"), 2.5, y=(top - 6, top + 16))


def link(p, x, y, degrees, size=9):
    p.raw(f'<g transform="translate({x:.1f} {y:.1f}) rotate({degrees:.0f})">'
          + "".join(f'<path d="{box(-size, -size * 0.55, size * 2, size * 1.1, size * 0.55)}" transform="translate(0 {d})" fill="none" stroke="#{c}" stroke-width="{w}"/>'
                    for d, c, w in ((1.2, "5F6B97", size * 0.5), (0, "C9D2F0", size * 0.42))) + "</g>")


def scissors(p, x, y, size, degrees, handle="FF8D0A", dark="C4520A"):
    s = size / 60
    parts = []
    for side in (-1, 1):
        parts.append(f'<path d="M{side * -2} 4L{side * 13} -30Q{side * 4} -24 {side * -5} 0Z" fill="#7F8DBD" transform="translate(0 2)"/>'
                     f'<path d="M{side * -2} 4L{side * 13} -30Q{side * 3} -24 {side * -5} 0Z" fill="#DCE4FA"/>')
        for d, color, w in ((2.4, dark, 7), (0, handle, 6.4)):
            parts.append(f'<path d="M{side * -1} 2L{side * -7} 12" stroke="#{color}" stroke-width="{w}" stroke-linecap="round" transform="translate(0 {d})"/>'
                         f'<path d="{circle(side * -12, 21, 8.5, 9.5)}" fill="none" stroke="#{color}" stroke-width="{w}" transform="translate(0 {d})"/>')
    parts.append('<circle cx="0" cy="1" r="3.2" fill="#5F6B97"/>')
    p.raw(f'<g transform="translate({x} {y}) rotate({degrees}) scale({s:.2f})">{"".join(parts)}</g>')


# ---- What lies on the board ----


def colored_path(p):
    main, dark = YARNS["Green"]
    p.felt(box(7, 9, 82, 78, 16), (mix(main, "FFFFFF", 0.1), main, dark), 4, y=(8, 88))
    spiral = "M22 76V30Q22 23 29 23H67Q74 23 74 30V65Q74 72 67 72H44Q37 72 37 65V46Q37 39 44 39H52Q59 39 59 46V55"
    p.line(spiral, dark, 9.5)
    p.line(spiral, THIRD["Green"], 5.5)


def colored_stone(p):
    main, dark = YARNS["Red"]
    p.felt("M10 24Q10 10 24 11H72Q86 10 86 24V72Q86 86 72 85H24Q10 86 10 72Z", (mix(main, "FFFFFF", 0.2), mix(main, dark, 0.15), dark), 5, y=(10, 86))
    for x in (18, 25.5, 33, 63, 70.5, 78):
        p.line(f"M{x} 17Q{x + (x - 48) * 0.08:.1f} 48 {x} 80", dark, 2.6, 0.75)
    p.felt(box(36, 7, 24, 82, 4), "cream", 4, y=(7, 89))


def crate(p):
    p.felt(box(8, 9, 80, 78, 8), "wood", 5, y=(9, 88))
    for y in (33, 48, 63):
        p.line(f"M20 {y}H76", "8A5527", 2.6, 0.8)
    p.line(box(14, 15, 68, 66, 4), "8A5527", 12, 0.55)
    p.line(box(14, 14, 68, 66, 4), "EDBB80", 9)
    for x in (14, 82):
        for y in (14, 80):
            p.fill(circle(x, y, 2.4), "FFF6E6")
    count(p, "3", 48, 47, 20)


def stone_wall(p):
    for x, y, w, h in ((7, 62, 36, 26), (46, 62, 43, 26), (7, 36, 26, 24), (36, 36, 30, 24), (69, 36, 20, 24), (7, 10, 40, 24), (50, 10, 39, 24)):
        p.felt(box(x, y, w, h, 7), STONE, 3, y=(y, y + h))
    count(p, "2", 48, 47, 20)


def sliding_gate(p):
    p.felt(box(44, 34, 45, 34, 2), ("FFE970", "FFD83A", "C48A0A"), 3, y=(34, 68))
    for i, x in enumerate(range(54, 86, 7)):
        p.line(f"M{x} 66V{50 if i % 2 else 56}", "4D3A10", 2.8)
    p.felt(box(85, 28, 7, 46, 3), "silver", 3, y=(28, 74))
    p.felt(box(4, 18, 54, 62, 16), ("FF8FB5", "EE4C82", "A31D4F"), 5, y=(18, 80))
    seam(p, 9.5, 23.5, 43, 51, 11)
    p.felt(circle(31, 50, 12), "gold", 2.5, y=(38, 62))


def movable_box(p):
    p.felt(box(7, 6, 82, 80, 18), TEAL, 5, y=(6, 88))
    seam(p, 13, 12, 70, 68, 13)
    arrow(p, 48, 46, 50, 0, 6.5)
    arrow(p, 48, 46, 50, 90, 6.5)


def yarn_apple(p):
    p.line("M47 24Q47 12 53 7", "7A4A1E", 7)
    p.felt("M48 26C34 15 8 20 8 50C8 72 25 89 48 89C71 89 88 72 88 50C88 20 62 15 48 26Z", (mix(YARNS["Red"][0], "FFFFFF", 0.2), "D81E26", "A31225"), 4, y=(18, 88))
    for path in ("M48 28C26 26 14 44 20 74", "M48 28C30 34 26 62 42 87", "M48 28C42 46 48 74 66 84", "M48 28C56 46 66 62 83 66", "M48 28C62 32 78 38 87 48"):
        p.line(path, "A31225", 3.6, 0.75)
    p.felt("M54 22C58 4 76 2 92 8C86 26 68 32 54 22Z", "green", 2.5, "M62 18Q72 14 82 11", y=(4, 28))


def vacuum_cleaner(p):
    for x, y, r in ((12, 22, 11), (27, 15, 12), (32, 28, 10), (18, 32, 10)):
        p.felt(circle(x, y, r), ("F4F0FF", "D5CDEB", "A79CC6"), 2, y=(y - r, y + r))
    p.line("M64 48C50 34 46 72 28 66", "5F6B97", 11)
    p.line("M64 46C50 32 46 70 28 64", "AEB9DE", 8)
    p.raw('<g transform="rotate(-32 20 60)">')
    p.felt(box(17, 56, 17, 12, 4), "gold", 3, y=(50, 72))
    p.felt(box(7, 46, 12, 32, 5), "gold", 3, y=(46, 78))
    p.raw("</g>")
    for x in (54, 82):
        p.felt(circle(x, 82, 9), DARK, 2, y=(73, 91))
    p.felt(circle(68, 58, 26), "blue", 4, y=(32, 84))
    p.felt(circle(68, 52, 17, 14), "cream", 0, y=(38, 66))
    p.fill(circle(68, 53, 13, 10.5), "2A2350")
    p.line("M57 54Q68 46 79 54", "FFFFFF", 4)


# ---- Holes ----


def frozen_hole(p):
    ice(p, 48, 49, 80, lambda: ring(p, 48, 52, 32, "Orange"))
    letters(p, "2", 48, 53, 34, "FFFFFF", 4.6, "2B86CF")


def multi_hole(p):
    ring(p, 41, 55, 36, "Pink")
    p.felt(circle(74, 23, 20), "cream", 3, y=(3, 43))
    ring(p, 74, 22, 14, "Blue", thick=0.44)


def permanent_hole(p):
    ring(p, 48, 46, 42, "Orange", thick=0.28)
    head(p, 35, 50, 16, "Orange")
    head(p, 62, 43, 16, "Orange")


def twin_hole(p):
    ring(p, 48, 47, 41, "Purple", "Yellow")
    for x in (2, 74):
        p.felt(box(x, 37, 20, 20, 7), "cream", 3.5, y=(37, 57))


def hole_carrier(p):
    body(p, lying(20, 70, 36, 38), "Orange", 12, 0.8)
    head(p, 21, 71, 20, "Orange")
    p.felt(circle(66, 38, 28), "wood", 4, y=(10, 66))
    ring(p, 66, 38, 22, "Pink", thick=0.3)
    p.felt(box(34, 30, 13, 14, 4), "gold", 2.5, y=(30, 44))


# ---- Snakes ----


def connected(p):
    head(p, 65, 33, 29, "Yellow", "none")
    p.fill(circle(60, 51, 14, 10), "3A1024")
    body(p, bent((22, 76), (30, 52), (44, 58), (60, 52)), "Blue", 12, 0.62)
    head(p, 23, 68, 22, "Blue")


def snake(p, yarn, right, others=(), end=0.8):
    """All of it, so that there is room for what it carries."""
    p.line(f"M{right - 16} 40V51H{right - 20}", YARNS[yarn][1], 7)  # a foot
    body(p, lying(24, 64, 30, right), yarn, 16, end, others, 9 if others else None)
    head(p, 26, 66, 24, yarn)


def mud(p, x, y, r):
    """A splash, with a drop that runs down."""
    p.line(f"M{x - r * 0.2:.1f} {y}V{y + r * 1.7:.1f}", "7A4A24", r * 0.5)
    p.line(f"M{x + r * 0.5:.1f} {y}V{y + r * 1.2:.1f}", "7A4A24", r * 0.42)
    for i in range(8):
        a, far = math.tau * i / 8 + 0.2, (0.6, 0.78, 0.54)[i % 3]
        p.fill(circle(x + r * far * math.cos(a), y + r * far * math.sin(a) * 0.8, r * 0.38), "7A4A24")
    p.fill(circle(x, y, r * 0.9, r * 0.74), "7A4A24")
    p.line(f"M{x - r * 0.6:.1f} {y - r * 0.1:.1f}Q{x - r * 0.5:.1f} {y - r * 0.5:.1f} {x - r * 0.1:.1f} {y - r * 0.54:.1f}", "B47D4C", r * 0.22)


def dirty(p):
    head(p, 42, 48, 37, "Mint")
    for x, y, r in ((29, 26, 17), (61, 28, 10), (17, 60, 9), (40, 75, 6)):
        mud(p, x, y, r)
    p.felt(box(50, 60, 40, 26, 8), "gold", 5, y=(60, 86))
    for x, y, r in ((60, 69, 3.4), (72, 76, 3), (80, 67, 3.4)):
        p.fill(circle(x, y, r), "D98A10")
    for x, y, r in ((86, 50, 6), (76, 47, 4), (92, 38, 3.6)):
        p.fill(circle(x, y, r), "BFE9FF")
        p.fill(circle(x - r * 0.3, y - r * 0.3, r * 0.4), "FFFFFF")


def frozen(p):
    ice(p, 48, 49, 80, lambda: head(p, 48, 55, 30, "Blue"))


def hidden(p):
    head(p, 40, 55, 34, "", colors=("8C87A0", "5A5470"))
    p.felt(circle(72, 24, 21), DARK, 3, y=(3, 45))
    letters(p, "?", 72, 24, 24, "FFD83A", 4.2)


def key_lock(p):
    p.line("M43 48V32C43 6 81 6 81 32V48", "5F6B97", 11)
    p.line("M43 46V31C43 7 81 7 81 31V46", "C9D2F0", 8)
    p.felt(box(32, 40, 59, 46, 11), "gold", 5, y=(40, 86))
    p.fill(circle(66, 60, 8), "7A3E08")
    p.line("M66 62V72", "7A3E08", 6.5)
    for d, color in ((3.5, "8A4708"), (0, "FFE27A")):
        p.raw(f'<g transform="translate(0 {d})">')
        p.line("M30 60L13 82M20 73L28 79M14 81L21 87", color, 7.5)
        p.line(circle(36, 48, 12), color, 8.5)
        p.raw("</g>")


def matryoshka(p):
    head(p, 48, 62, 29, "Purple")
    head(p, 48, 31, 21, "Yellow", "sleep")
    head(p, 48, 11, 11, "Mint", "sleep")


def twist(p, yarn, others):
    places = [*straight(22, 66, 22, 42, 6), *bent((22, 40), (22, 12), (76, 12), (76, 40)), *straight(76, 43, 76, 68, 6)]
    body(p, places, yarn, 15, 0.8, [YARNS[o] for o in others], 10)
    pompom(p, 76, 80, 10, yarn)
    head(p, 25, 67, 23, yarn)


def skate(p):
    p.felt(box(6, 26, 84, 54, 8), "wood", 5, y=(26, 80))
    p.fill(box(13, 33, 70, 40, 3), "45C4B0")
    body(p, straight(30, 53, 82, 53), "Yellow", 14, 0.75)
    head(p, 29, 52, 22, "Yellow", "sleep")
    for x in (8, 88):
        for y in (28, 79):
            p.felt(circle(x, y, 7), "cream", 2.5, y=(y - 7, y + 7))
    for x, y, s in ((56, 20, 10), (73, 12, 14)):
        p.line(f"M{x} {y - s / 2}H{x + s}L{x} {y + s / 2}H{x + s}", "2B6FD8", 4.6)


def cut_end(p, x, y, r, stud):
    p.felt(circle(x, y, r * 0.62, r), "cream", 2.5, y=(y - r, y + r))
    p.fill(circle(x, y, r * 0.42, r * 0.72), "FFD02E")
    if stud:
        p.felt(circle(x + 5, y, 8, 9), "silver", 2, y=(y - 9, y + 9))
    else:
        p.line(circle(x, y, 5, 7.5), "8390BE", 5)


def sliced(p):
    body(p, straight(26, 30, 52, 30), "Yellow", 17)
    cut_end(p, 59, 29, 21, True)
    head(p, 23, 30, 21, "Yellow")
    pompom(p, 86, 68, 9, "Yellow")
    body(p, straight(48, 68, 74, 68), "Yellow", 17, 0.75)
    cut_end(p, 41, 67, 21, False)


def straight_snake(p):
    body(p, straight(22, 48, 74, 48), "Red", 20, 0.9)
    head(p, 24, 47, 23, "Red")
    p.raw('<path d="M42 48L56 34V42H78V34L92 48L78 62V54H56V62Z" fill="#FFFFFF" stroke="#8E0F1E" stroke-width="4" stroke-linejoin="round"/>')


def time_bonus(p):
    p.felt(box(40, 2, 16, 12, 4), "red", 0, y=(2, 14))
    for x in (19, 77):
        p.felt(circle(x, 20, 12), "blue", 3, y=(8, 32))
    p.felt(circle(48, 50, 39), ("7F8FF0", "4A57C4", "2F3880"), 4, y=(11, 89))
    p.fill(circle(48, 50, 31), "FFFDF6")
    letters(p, "+15", 47, 50, 22, "0B7A3A", 4)


def masked(p):
    head(p, 48, 50, 40, "", colors=("F4F4FC", "9C9CBC"))
    p.felt("M9 40C9 28 26 24 48 32C70 24 87 28 87 40C87 62 62 66 54 52Q48 46 42 52C34 66 9 62 9 40Z", DARK, 2, y=(26, 60))
    for side in (-1, 1):
        x = 48 + side * 17
        p.fill(circle(x, 45, 12, 12.5), "FFFFFF")
        p.fill(circle(x - side * 1.5, 46, 8.5, 9.5), "17122B")
        p.fill(circle(x - side * 1.5 - 3, 42, 3), "FFFFFF")


def bomb(p):
    p.line("M66 24Q74 8 84 16", "E9C48C", 6)
    p.felt(circle(43, 54, 36), ("6A5FA8", "2E2650", "17122B"), 4, y=(18, 90))
    p.felt(star(84, 16, 12, 0.5, 8), "gold", 0, y=(4, 28))
    p.fill(circle(28, 34, 6), "FFFFFF", 0.5)
    letters(p, "18", 43, 55, 29, "FFE36B", 4)


def firework(p):
    for x, y, degrees in ((21, 27, -20), (75, 27, 20), (48, 19, 0)):
        p.raw(f'<g transform="translate({x} {y}) rotate({degrees})">')
        p.line("M0 50V74", "8A5527", 5)
        p.felt(box(-8.5, 0, 17, 54, 4), "red", 0, y=(0, 56))
        p.fill(box(-8.5, 9, 17, 7, 1), "FFF6E6")
        p.felt("M-11 3Q-11 -10 0 -19Q11 -10 11 3Z", "gold", 2.5, y=(-18, 4))
        p.raw("</g>")
    p.felt("M12 45Q48 54 84 45L80 70Q48 79 16 70Z", DARK, 4, y=(45, 76))
    p.felt(star(48, 61, 15), "gold", 2, y=(46, 76))


def tail_stick(p):
    snake(p, "Yellow", 70, end=0.7)
    p.felt(box(72, 2, 17, 62, 8.5), "wood", 4, y=(2, 64))
    for y in (22, 31, 40):
        p.line(f"M70 {y + 2}L91 {y - 1}", "B98E58", 8)
        p.line(f"M70 {y + 1}L91 {y - 2}", "FFF0D0", 5.5)


def tied(p):
    body(p, lying(20, 70, 34, 40), "Red", 12, 0.8)
    head(p, 21, 71, 20, "Red")
    p.felt(box(50, 66, 44, 14, 7), "wood", 5, y=(60, 84))
    p.felt(box(57, 24, 30, 44, 4), "silver", 0, y=(24, 66))
    for y in (30, 40, 50, 60):
        for x in (60, 72, 84):
            link(p, x, y, -10, 6.5)
    p.felt(box(50, 10, 44, 14, 7), "wood", 4, y=(8, 26))
    p.felt(box(36, 22, 8, 25, 3), ("A8632A", "8A4A1A", "5A2C0C"), 0, y=(22, 47))
    link(p, 49, 35, 8, 7)


def mother(p):
    p.felt(circle(48, 50, 43, 39), JUTE, 4, y=(11, 89))
    for i in range(22):
        a = math.tau * i / 22
        p.line(f"M{48 + 30 * math.cos(a):.1f} {50 + 27 * math.sin(a):.1f}L{48 + 41 * math.cos(a + 0.24):.1f} {50 + 37 * math.sin(a + 0.24):.1f}", "9C743A", 2.6, 0.8)
    p.fill(circle(48, 50, 29, 26), "6B4420")
    pompom(p, 48, 28, 8, "Pink")
    head(p, 48, 51, 23, "Pink")


def cone(p, x, y, s):
    p.felt(box(x - 20 * s, y - 7 * s, 40 * s, 11 * s, 4 * s), ("FF9A4A", "F26A12", "A83E05"), 3, y=(y - 8, y + 4))
    p.felt(f"M{x - 13 * s} {y - 5 * s}L{x - 4 * s} {y - 36 * s}Q{x} {y - 40 * s} {x + 4 * s} {y - 36 * s}L{x + 13 * s} {y - 5 * s}Z", ("FF9A4A", "F26A12", "A83E05"), 0, y=(y - 40 * s, y))
    p.fill(f"M{x - 10 * s} {y - 15 * s}L{x - 7.6 * s} {y - 23 * s}H{x + 7.6 * s}L{x + 10 * s} {y - 15 * s}Z", "FFF6E6")


def worker(p):
    head(p, 40, 54, 33, "Blue")
    p.felt("M9 40C8 4 72 4 71 40Z", "gold", 0, y=(10, 42))
    p.felt(box(3, 34, 74, 11, 5.5), "gold", 3, y=(32, 46))
    p.felt(box(35, 8, 10, 26, 5), "cream", 0, y=(8, 34))
    cone(p, 74, 86, 0.95)


def medic(p):
    head(p, 71, 60, 22, "", "sad", colors=("A8D64A", "5E8A1E"))
    p.line("M71 73L90 82", "8390BE", 7)
    p.line("M71 72L90 81", "FFFFFF", 5)
    p.line("M80 76.5L90 81", "F0434E", 4)
    head(p, 33, 52, 30, "Mint")
    p.felt("M8 38L4 12Q32 2 62 12L58 38Q32 28 8 38Z", ("FFFFFF", "E4E8F7", "8E9AC4"), 2.5, y=(6, 38))
    p.line("M33 12V28M25 20H41", "16A34A", 6.5)


def hollow(p):
    light, dark = "FFC27A", "C4520A"
    body(p, straight(52, 16, 52, 62), "Blue", 13)
    body(p, straight(78, 42, 82, 42, 4), "Orange", 13, drop=4)
    for x in (28, 68):
        p.felt(box(x, 24, 9, 32, 4), (light, "FFA84A", dark), 3, y=(24, 56))
    p.felt(box(25, 16, 55, 21, 8), (light, "FFA84A", dark), 4, y=(16, 37))
    for x in range(33, 78, 8):
        p.line(f"M{x} 19Q{x + 3} 27 {x} 35", dark, 2.4, 0.7)
    head(p, 54, 70, 20, "Blue")
    head(p, 19, 42, 18, "Orange")


def rope_carrier(p):
    snake(p, "Green", 76)
    rope = bent((18, 36), (26, 8), (52, 24), (86, 20))
    body(p, rope, "", 8, step=7, colors=("F4DDAA", "9C743A"))
    for x, y in (rope[0], rope[-1]):
        p.felt(circle(x, y, 10), JUTE, 2.5, y=(y - 10, y + 10))
    count(p, "2", 54, 22, 16)


def turret(p):
    p.felt(circle(69, 27, 24), "red", 4, y=(3, 51))
    p.fill(circle(69, 27, 16), "FFFFFF")
    p.fill(circle(69, 27, 7.5), "F0434E")
    p.raw('<g transform="translate(36 62) rotate(40)">')
    p.line("M-31 2Q0 -36 31 2L0 16Z", "FFFFFF", 2.6)
    p.felt(box(-6.5, -16, 13, 52, 5), "wood", 0, y=(-16, 36))
    p.line("M-31 4Q0 -34 31 4", "1B3F9A", 10)
    p.line("M-31 2Q0 -36 31 2", "3F7BF2", 8)
    p.line("M0 14V-26", "DCE4FA", 4.5)
    p.felt(circle(0, -29, 7), "red", 0, y=(-36, -22))
    p.raw("</g>")


def royal(p):
    head(p, 48, 58, 33, "Green")
    p.fill("M20 34L48 22L76 34L70 44H26Z", "C4203A")
    p.felt("M22 44L14 12L33 25L48 5L63 25L82 12L74 44Q48 34 22 44Z", "gold", 3.5, "M28 36Q48 28 68 36", y=(5, 46))
    for x, y in ((14, 12), (48, 6), (82, 12)):
        p.felt(circle(x, y, 5), "red", 0, y=(y - 5, y + 5))


def scissor_rope(p):
    p.line("M16 28H80", "A31225", 17)
    p.line("M16 26H80", "FFF6E6", 13)
    for x in (25, 38, 60, 73):
        p.line(f"M{x - 3} 30L{x + 4} 22", "EE2323", 8)
    for x in (11, 85):
        p.felt(circle(x, 26, 11), "wood", 5, y=(15, 37))
        p.fill(circle(x, 26, 4), "8A5527")
    scissors(p, 48, 48, 72, 0)


ICONS = {
    "colored-path": colored_path, "colored-stone": colored_stone, "connected": connected, "crate": crate, "dirty": dirty,
    "frozen": frozen, "frozen-hole": frozen_hole, "hidden": hidden, "key-lock": key_lock, "matryoshka": matryoshka,
    "movable-box": movable_box, "multi-hole": multi_hole, "multi-stacked": lambda p: twist(p, "Orange", ("Pink", "Blue")),
    "permanent-hole": permanent_hole, "scissor-rope": scissor_rope, "skate": skate, "sliced": sliced,
    "sliding-gate": sliding_gate, "stacked": lambda p: twist(p, "Green", ("Yellow",)), "stone-wall": stone_wall,
    "straight": straight_snake, "time-bonus": time_bonus, "masked": masked, "bomber": bomb, "firework": firework,
    "tail-stick": tail_stick, "tied": tied, "mother": mother, "worker": worker, "medic-and-sick": medic, "hollow": hollow,
    "hole-carrier": hole_carrier, "rope-carrier": rope_carrier, "apple": yarn_apple, "vacuum-cleaner": vacuum_cleaner,
    "turret": turret, "royal": royal, "twin-hole": twin_hole}

if __name__ == "__main__":
    target = pathlib.Path(sys.argv[1] if len(sys.argv) > 1 else pathlib.Path(__file__).parent.parent / "assets/sprites")
    for name, draw in ICONS.items():
        picture = Picture()
        draw(picture)
        picture.write(target, f"mechanic-{name}")
