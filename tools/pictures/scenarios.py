"""The scenarios from which tools/take_pictures takes the docs' pictures, and tools/list_screens its chapters."""
import collections
import pathlib
import re

FOLDER = pathlib.Path(__file__).resolve().parent
PICTURES = FOLDER.parents[1] / "docs/pictures"

# In the order of docs/screens.md. A scenario's first line is its chapter's title.
SCENARIOS = [
    FOLDER / f"{name}.play"
    for name in ("start", "story", "map", "level", "shop", "rewards", "events", "weekly", "friends", "cards", "news", "boards")
]

Shot = collections.namedtuple("Shot", "layout name")  # the name is a path in docs/pictures


def shot_of(line):
    found = re.fullmatch(r"picture (\S+)(?: as (\S+))?", line)
    return found and Shot(found[1], found[2] or f"screens/{found[1]}.jpg")
