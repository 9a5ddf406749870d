"""Nak, the young otter who lives in the river and wears a lotus as a hat.

He comes in parts, so that timelines can move them: tail, body, two arms, head, eyes, mouth, hat.
Parts are drawn around (0, 0), the point where they hang on the body, with two units a point.
"""
from board import frame
from hand import *
from logo import lotus

FUR = lit("#d9a06b", "#a86c3f", "#84502c")
CREAM = lit("#fffaf0", "#ffeccb", "#efcf9e")
LINE, DARK = "#4a2614", "#2a1420"

# Where each part sits, in points from the middle of the body, y upwards; the README repeats it.
PLACES = {
    "tail": (17, -20),
    "body": (0, 0),
    "arm_left": (-14, -1),
    "arm_right": (14, -1),
    "head": (0, 22),
    "eyes": (0, 24),
    "mouth": (0, 13),
    "hat": (0, 42),
}


def tail():
    return [path("M-14 6 C4 14 26 6 30 -14 C32 -26 24 -34 18 -28 C14 -20 10 -14 -10 -14 Z", FUR, LINE, 4)]


def body():
    return [
        both("M-24 42 C-36 40 -38 52 -28 53 L-6 53 C-2 46 -8 40 -14 40 Z", FUR, LINE, 4),
        path("M0 -34 C20 -34 27 -16 29 8 C31 34 20 48 0 48 C-20 48 -31 34 -29 8 C-27 -16 -20 -34 0 -34 Z", FUR, LINE, 4),
        path("M0 -20 C13 -20 18 -4 19 12 C19 32 11 41 0 41 C-11 41 -19 32 -19 12 C-18 -4 -13 -20 0 -20 Z", CREAM),
        path("M-25 -20 Q0 0 25 -20 L28 -8 Q0 14 -28 -8 Z", CRIMSON, RED_LINE, 3),
        path("M-14 -12 L-16 0 M0 -9 L0 4 M14 -12 L16 0 M-25 -14 Q0 6 26 -14", line="#ffe6c0", width=2, opacity=0.8),
        path("M8 2 L20 24 L8 26 L0 6 Z", CRIMSON, RED_LINE, 3),
    ]


def arm():
    """The left arm, hanging from its shoulder at (0, -20)."""
    return [
        path("M-2 -24 C8 -26 12 -16 10 -4 C9 10 7 20 0 24 C-8 27 -14 20 -12 12 C-11 0 -12 -20 -2 -24 Z", FUR, LINE, 3.8),
        path("M-7 19 L-7 24 M-1 20 L-1 25", line=LINE, width=2.2),
    ]


def head():
    return [
        "".join(disc(s * 39, -20, 11, FUR, LINE, 4) + disc(s * 39, -19, 5, "#f0a98a") for s in (-1, 1)),
        path("M0 -42 C26 -42 44 -26 47 -2 C50 22 30 38 0 38 C-30 38 -50 22 -47 -2 C-44 -26 -26 -42 0 -42 Z", FUR, LINE, 4),
        path("M0 2 C10 -6 34 -2 37 12 C38 27 20 35 0 35 C-20 35 -38 27 -37 12 C-34 -2 -10 -6 0 2 Z", CREAM),
        path("M-9 1 Q0 -4 9 1 Q8 10 0 12 Q-8 10 -9 1 Z", DARK),
        oval(-3, 2.6, 3, 1.6, WHITE, opacity=0.7),
        both("M-26 14 L-44 11 M-26 20 L-43 22", line="#8a5a3a", width=2),
        "".join(oval(s * 33, 8, 7, 4.6, "#ff8a80", opacity=0.5) for s in (-1, 1)),
        oval(-20, -29, 9, 4.6, WHITE, opacity=0.4, turn=-30),
    ]


def eyes(kind):
    look = []
    for s in (-1, 1):
        x = 20 * s
        if kind == "open":
            look += [oval(x, 0, 9.4, 11, DARK), disc(x - 3, -4, 3.8, WHITE), disc(x + 3.6, 4.6, 1.8, WHITE)]
        elif kind == "closed":
            look.append(path(f"M{x - 9} 0 Q{x} 9 {x + 9} 0", line=DARK, width=4.2))
        elif kind == "happy":
            look.append(path(f"M{x - 10} 5 Q{x} -13 {x + 10} 5", line=DARK, width=4.8))
        else:
            look += [
                disc(x, 0, 12, WHITE, DARK, 2.4),
                disc(x, 1, 4.6, DARK),
                path(f"M{x - 9 * s} -21 L{x + 9 * s} -15", line=DARK, width=4),
            ]
    return look


def mouth(kind):
    return {
        "smile": [path("M-10 -4 Q-5 5 0 -3 Q5 5 10 -4", line=DARK, width=3.2)],
        "laugh": [
            path("M-14 -6 Q0 -1 14 -6 Q12 13 0 13 Q-12 13 -14 -6 Z", "#8c2340", DARK, 3),
            oval(0, 8, 7, 4, "#ff8a9a"),
            path("M-5 -3.5 L5 -3.5 L4.4 0.6 L-4.4 0.6 Z", WHITE),
        ],
        "sad": [path("M-9 5 Q0 -6 9 5", line=DARK, width=3.4)],
        "round": [oval(0, 2, 5.6, 7.4, "#8c2340", DARK, 3)],
    }[kind]


def hat():
    """A lotus on a leaf."""
    return [oval(0, 15, 31, 9, LEAFY, LEAF_LINE, 3.2), group(lotus(40, width=2.4), y=16)]


def whole(eyes_kind="open", mouth_kind="smile", raised=0):
    """The otter put together, for pictures where he stands still; `raised` lifts his arms by so many degrees."""
    arms = [f'<g transform="rotate({raised} 0 -20)">{"".join(arm())}</g>'] if raised else arm()
    parts = {
        "tail": tail(),
        "body": body(),
        "arm_left": arms,
        "head": head(),
        "eyes": eyes(eyes_kind),
        "mouth": mouth(mouth_kind),
        "hat": hat(),
    }
    out = ""
    for name, (x, y) in PLACES.items():
        if name == "arm_right":
            out += f'<g transform="translate({2 * x} {-2 * y}) scale(-1 1) rotate(16)">' + "".join(arms) + "</g>"
        else:
            out += group(*parts[name], x=2 * x, y=-2 * y, turn=16 if name == "arm_left" else 0)
    return out


def portrait(eyes_kind, mouth_kind):
    """His head alone, around its middle."""
    return "".join(head()) + group(*eyes(eyes_kind), y=-4) + group(*mouth(mouth_kind), y=18) + group(*hat(), y=-40)


def draw():
    frame("Nak_tail", 40, *tail())
    frame("Nak_body", 66, *body())
    frame("Nak_arm", 30, *arm())
    frame("Nak_head", 106, *head(), high=92)
    for kind in ("open", "closed", "happy", "afraid"):
        frame(f"Nak_eyes_{kind}", 70, *eyes(kind), high=48)
    for kind in ("smile", "laugh", "sad", "round"):
        frame(f"Nak_mouth_{kind}", 34, *mouth(kind), high=30)
    frame("Nak_hat", 72, *hat(), high=60)
    for name, look in (
        ("Nak", ("open", "smile")),
        ("Nak_glad", ("happy", "laugh")),
        ("Nak_sad", ("closed", "sad")),
        ("Nak_afraid", ("afraid", "round")),
    ):
        save(name, 80, 100, group(whole(*look), x=38, y=71, scale=0.5))
