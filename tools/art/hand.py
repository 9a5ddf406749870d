"""The hand that draws the game: outline, light and palette. Every drawing takes all of it (`from hand import *`).

Shapes are plain strings of SVG. The game's own loader draws them, and it knows paths, simple shapes,
groups and gradients only: no filters, masks, clipping or text. A gradient's places must be written in per cent.
Light always comes from above left. Outlines are a deep tone of the thing's own colour, never black.
"""
import pathlib
import re

ART = pathlib.Path(__file__).resolve().parents[2] / "assets" / "art"

# The colours of the river garden.
WHITE = "#ffffff"
PAPER, PAPER_SHADE = "#fff6df", "#f3dfb4"
TEAK, TEAK_LIGHT, TEAK_DARK, TEAK_LINE = "#b0703a", "#d79a5b", "#8a4f27", "#5a2f18"
GOLD, GOLD_LIGHT, GOLD_DARK, GOLD_LINE = "#ffc533", "#fff0a0", "#ee9418", "#8f4a10"
GREEN, GREEN_LIGHT, GREEN_DARK, GREEN_LINE = "#5cc83a", "#b5f06c", "#2f9a32", "#1c6130"
LOTUS, LOTUS_LIGHT, LOTUS_DARK, LOTUS_LINE = "#ff8fb8", "#ffd6e4", "#ee5a94", "#a12c63"
LEAF, LEAF_LIGHT, LEAF_DARK, LEAF_LINE = "#4fae5c", "#8fd873", "#2f8450", "#1d5640"
RIVER, RIVER_LIGHT, RIVER_DARK, RIVER_LINE = "#27a9bd", "#7fe3e4", "#15809d", "#0f4a68"
RED, RED_LIGHT, RED_DARK, RED_LINE = "#f2525f", "#ffa09a", "#c92f4c", "#7d1a3a"
STONE, STONE_LIGHT, STONE_DARK, STONE_LINE = "#a9b4b8", "#dbe4e4", "#7c8a92", "#47545e"

_gradients = {}


def _number(value):
    return f"{value:.2f}".rstrip("0").rstrip(".") if isinstance(value, float) else str(value)


def _gradient(kind, place, stops):
    """Names a gradient by its content, so that equal ones are written once. A stop is (offset, colour[, opacity])."""
    inside = "".join(
        f'<stop offset="{_number(stop[0])}" stop-color="{stop[1]}"'
        + (f' stop-opacity="{_number(stop[2])}"' if len(stop) > 2 else "")
        + "/>"
        for stop in stops
    )
    body = f"{place}>{inside}</{kind}>"
    name = _gradients.setdefault((kind, body), f"g{len(_gradients)}")
    return f"url(#{name})"


def down(*stops, top=0, foot=1):
    """A fill that changes from top to bottom, or only between two heights: the game draws a gradient in so many
    steps, and a short one that lies within a long one shows them."""
    return _gradient("linearGradient", f'x1="0%" y1="{top:.0%}" x2="0%" y2="{foot:.0%}"', stops)


def across(*stops):
    """A fill that changes from left to right."""
    return _gradient("linearGradient", 'x1="0%" y1="0%" x2="100%" y2="0%"', stops)


def around(*stops, x=0.5, y=0.5, r=0.5):
    """A fill that changes from a point outwards; place and radius are parts of the shape's box."""
    return _gradient("radialGradient", f'cx="{x:.0%}" cy="{y:.0%}" r="{r:.0%}"', stops)


def lit(light, base, shade):
    """The two-tone fill of everything solid: lit from above left, with one clear edge of shade below right."""
    return around((0, light), (0.45, base), (0.7, base), (0.76, shade), (1, shade), x=0.36, y=0.28, r=0.82)


GOLDEN = lit(GOLD_LIGHT, GOLD, GOLD_DARK)
WOODEN = lit(TEAK_LIGHT, TEAK, TEAK_DARK)
LEAFY = lit(LEAF_LIGHT, LEAF, LEAF_DARK)
STONY = lit(STONE_LIGHT, STONE, STONE_DARK)
CRIMSON = lit(RED_LIGHT, RED, RED_DARK)


def glow(colour, strength=1.0):
    """A soft light that fades out at the shape's edge."""
    return around((0, colour, strength), (0.35, colour, strength * 0.55), (0.7, colour, strength * 0.15), (1, colour, 0))


def _look(fill, line, width, opacity):
    look = f' fill="{fill}"'
    if line:
        look += f' stroke="{line}" stroke-width="{_number(width)}" stroke-linejoin="round" stroke-linecap="round"'
    if opacity is not None:
        look += f' opacity="{_number(opacity)}"'
    return look


def path(d, fill="none", line=None, width=1.0, opacity=None):
    return f'<path d="{d}"{_look(fill, line, width, opacity)}/>'


def disc(x, y, r, fill="none", line=None, width=1.0, opacity=None):
    return f'<circle cx="{_number(x)}" cy="{_number(y)}" r="{_number(r)}"{_look(fill, line, width, opacity)}/>'


def oval(x, y, rx, ry, fill="none", line=None, width=1.0, opacity=None, turn=0):
    turned = f' transform="rotate({_number(turn)} {_number(x)} {_number(y)})"' if turn else ""
    return (
        f'<ellipse cx="{_number(x)}" cy="{_number(y)}" rx="{_number(rx)}" ry="{_number(ry)}"'
        f"{_look(fill, line, width, opacity)}{turned}/>"
    )


def box(x, y, w, h, r=0.0, fill="none", line=None, width=1.0, opacity=None):
    return (
        f'<rect x="{_number(x)}" y="{_number(y)}" width="{_number(w)}" height="{_number(h)}" rx="{_number(r)}"'
        f"{_look(fill, line, width, opacity)}/>"
    )


def group(*shapes, x=0.0, y=0.0, turn=0.0, scale=1.0, flat=1.0):
    """Shapes moved, turned and scaled together; `flat` squeezes their height."""
    steps = f"translate({_number(float(x))} {_number(float(y))})"
    if turn:
        steps += f" rotate({_number(float(turn))})"
    if scale != 1 or flat != 1:
        steps += f" scale({scale:.4g} {scale * flat:.4g})"
    return f'<g transform="{steps}">{"".join(shapes)}</g>'


def mirrored(d):
    """The path on the other side of the middle line x = 0. Works on capital M L C Q S T Z."""
    numbers = iter(range(10**6))
    return re.sub(r"-?\d*\.?\d+", lambda found: _number(-float(found[0])) if next(numbers) % 2 == 0 else found[0], d)


def both(d, *look, **more):
    """A path and its mirror image."""
    return path(d, *look, **more) + path(mirrored(d), *look, **more)


def haze(x, y, rx, ry, colour, strength=1.0):
    """A glow in an oval. The game draws every gradient round, so this is a disc, squeezed."""
    return group(disc(0, 0, rx, glow(colour, strength)), x=x, y=y, flat=ry / rx)


def save(name, width, height, *shapes):
    """Writes one frame. Only the gradients that it uses go with it, numbered from 1 so that files stay stable."""
    body = "\n".join(shapes)
    used = {}
    body = re.sub(r"url\(#(g\d+)\)", lambda found: f"url(#p{used.setdefault(found[1], len(used) + 1)})", body)
    by_name = {name: key for key, name in _gradients.items()}
    defs = "".join(f'<{kind} id="p{number}" {rest}' for old, number in used.items() for kind, rest in [by_name[old]])
    head = f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" viewBox="0 0 {width} {height}">'
    ART.mkdir(parents=True, exist_ok=True)
    (ART / f"{name}.svg").write_text(f"{head}\n" + (f"<defs>{defs}</defs>\n" if defs else "") + f"{body}\n</svg>\n")
