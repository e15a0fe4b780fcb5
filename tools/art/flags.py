#!/usr/bin/env python3
"""Sews the flags of flags.txt: resources/sprites/flags/CODE.svg, one for each country that a player can choose."""
import math
import pathlib
import re

HERE = pathlib.Path(__file__).parent
TARGET = HERE.parent.parent / "resources/sprites/flags"
WIDTH, HEIGHT, EDGE = 90, 60, 7
COLOURS = dict(r="#e0405c", w="#fffaec", b="#2a62d0", n="#2b2f8f", s="#5cb0f0", g="#22a06e", y="#ffc93c", o="#f7903a", m="#8f1f40", k="#2a1f3d",
               t="#2fb8b0", a="#b9b2d4", v="#7752d6")


def polygon(colour, points):
    return f'<path fill="{COLOURS.get(colour, colour)}" d="M{" L".join(f"{x:.4g} {y:.4g}" for x, y in points)}Z"/>'


def rectangle(colour, x, y, width, height):
    return polygon(colour, [(x, y), (x + width, y), (x + width, y + height), (x, y + height)])


def disc(colour, x, y, r):
    return f'<circle fill="{COLOURS[colour]}" cx="{x:g}" cy="{y:g}" r="{r:g}"/>'


def star(colour, x, y, r, turn=0.0):
    corners = [(r if i % 2 == 0 else r * 0.42, turn + i * math.pi / 5) for i in range(10)]
    return polygon(colour, [(x + d * math.sin(a), y - d * math.cos(a)) for d, a in corners])


def arms(colour, x, y, r):  # a shield stands for whatever lies on the cloth there
    edge = COLOURS[colour]
    return (f'<path fill="{edge}" d="M{x - r * .8:g} {y - r:g}H{x + r * .8:g}V{y:g}C{x + r * .8:g} {y + r * .6:g} {x:g} {y + r:g} {x:g} {y + r:g}'
            f'S{x - r * .8:g} {y + r * .6:g} {x - r * .8:g} {y:g}Z"/><path fill="#ffffff" opacity=".28" d="M{x - r * .5:g} {y - r * .7:g}H{x:g}V{y + r * .6:g}'
            f'C{x - r * .4:g} {y + r * .35:g} {x - r * .5:g} {y:g} {x - r * .5:g} {y - r * .1:g}Z"/>')


def stripes(text, upright):
    bands = [(c, int(n or 1)) for c, n in re.findall(r"([a-z])(\d*)", text)]
    unit, at, out = (WIDTH if upright else HEIGHT) / sum(n for _, n in bands), 0, ""
    for colour, n in bands:
        out += rectangle(colour, at, 0, n * unit, HEIGHT) if upright else rectangle(colour, 0, at, WIDTH, n * unit)
        at += n * unit
    return out


def diagonal(colour, broad, falls, width=WIDTH, height=HEIGHT):
    x, y = broad * 0.9, broad * 0.6  # along the edges that it leaves the cloth by
    points = [(0, height - y), (width - x, 0), (width, 0), (width, y), (x, height), (0, height)]
    return polygon(colour, [(px, height - py) for px, py in points] if falls else points)


def jack(width, height):
    out = rectangle("n", 0, 0, width, height)
    k = height / HEIGHT
    for colour, broad in (("w", 14 * k), ("r", 5 * k)):
        out += diagonal(colour, broad, False, width, height) + diagonal(colour, broad, True, width, height)
    for colour, broad in (("w", 20 * k), ("r", 12 * k)):
        out += rectangle(colour, (width - broad) / 2, 0, broad, height) + rectangle(colour, 0, (height - broad) / 2, width, broad)
    return out


def crosses(x, layers):
    return "".join(rectangle(c, x - n / 2, 0, n, HEIGHT) + rectangle(c, 0, (HEIGHT - n) / 2, WIDTH, n) for c, n in layers)


def paint(words):
    """The next thing on the cloth; takes its words from the list."""
    def take(count):
        taken = words[:count]
        del words[:count]
        return taken

    def numbers(count):
        return [float(n) for n in take(count)]

    kind = take(1)[0]
    if kind in "HV":
        return stripes(take(1)[0], kind == "V")
    if kind == "U":
        return jack(WIDTH / 2, HEIGHT / 2)
    if kind == "J":
        return jack(WIDTH, HEIGHT)
    if kind == "I":
        x, y = numbers(2)
        return "".join(rectangle("k", x, y + i * 3.6, 14, 2.4) for i in range(3))
    colour = take(1)[0]
    if kind == "F":
        return rectangle(colour, 0, 0, WIDTH, HEIGHT)
    if kind == "R":
        return rectangle(colour, *numbers(4))
    if kind == "P":
        points = []
        while words and "," in words[0]:
            points.append(tuple(float(n) for n in take(1)[0].split(",")))
        return polygon(colour, points)
    if kind == "T":
        return polygon(colour, [(0, 0), (numbers(1)[0], HEIGHT / 2), (0, HEIGHT)])
    if kind in "NC":
        layers = [(colour, numbers(1)[0])]
        if len(words) > 1 and words[0].islower() and words[1].isdigit():
            layers.append((take(1)[0], numbers(1)[0]))
        return crosses(32 if kind == "N" else WIDTH / 2, layers)
    if kind == "X":
        broad = numbers(1)[0]
        return diagonal(colour, broad, False) + diagonal(colour, broad, True)
    if kind == "D":
        return diagonal(colour, numbers(1)[0], False)
    if kind == "B":
        lower = take(1)[0]
        x, y, r = numbers(3)
        return disc(lower, x, y, r) + f'<path fill="{COLOURS[colour]}" d="M{x - r:g} {y:g}A{r:g} {r:g} 0 0 1 {x + r:g} {y:g}Z"/>'
    if kind == "Z":
        at, teeth = numbers(1)[0], 9
        edge = [(at + (i % 2) * 9, i * HEIGHT / teeth / 2) for i in range(2 * teeth + 1)]
        return polygon(colour, [(0, 0), *edge, (0, HEIGHT)])
    if kind == "K":
        x, y, r, count, size = numbers(5)
        turns = [i * 2 * math.pi / count for i in range(int(count))]
        return "".join(star(colour, x + r * math.sin(a), y - r * math.cos(a), size) for a in turns)
    x, y, r = numbers(3)
    if kind == "M":
        return disc(colour, x, y, r) + disc(take(1)[0], x + r * 0.35, y, r * 0.8)
    if kind == "+":
        n = r * 0.62
        return rectangle(colour, x - n / 2, y - r, n, 2 * r) + rectangle(colour, x - r, y - n / 2, 2 * r, n)
    if kind == "G":
        return f'<circle fill="none" stroke="{COLOURS[colour]}" stroke-width="{r * 0.28:.3g}" cx="{x:g}" cy="{y:g}" r="{r:g}"/>'
    if kind == "A":
        corners = [[(x + s * r * math.sin(a), y - s * r * math.cos(a)) for a in (0, 2.0944, 4.1888)] for s in (1, -1)]
        return "".join(polygon("none", three).replace("/>", f' stroke="{COLOURS[colour]}" stroke-width="2.4"/>') for three in corners)
    return {"O": disc, "S": star, "E": arms}[kind](colour, x, y, r)


def sew(words):
    cloth = ""
    while words:
        cloth += paint(words)
    size = f'{WIDTH + 2 * EDGE}" height="{HEIGHT + 2 * EDGE}" viewBox="0 0 {WIDTH + 2 * EDGE} {HEIGHT + 2 * EDGE}'
    light = '<path fill="#ffffff" opacity=".16" d="M0 0H90V14C66 24 36 2 0 16Z"/><path fill="#2a1245" opacity=".14" d="M0 60H90V46C64 36 34 58 0 48Z"/>'
    edge = '<path fill="none" stroke="#2a1245" stroke-width="7" stroke-linejoin="round" d="M0 0H90V60H0Z"/>'
    return f'<svg xmlns="http://www.w3.org/2000/svg" width="{size}"><g transform="translate({EDGE} {EDGE})">{cloth}{light}{edge}</g></svg>\n'


TARGET.mkdir(exist_ok=True)
for line in (HERE / "flags.txt").read_text().splitlines():
    if line and not line.startswith("#"):
        code, *words = line.split()
        (TARGET / f"{code}.svg").write_text(sew(words))
