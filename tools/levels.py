"""The levels in the order in which they are played: those of the list, then the loop again and again."""
import json
import re
from pathlib import Path

ASSETS = Path(__file__).resolve().parents[1] / 'assets'


def read(path):
    """Authored JSON: comments and a comma after the last element are allowed."""
    text = re.sub(r'("(?:[^"\\]|\\.)*")|//[^\n]*', lambda found: found[1] or '', path.read_text())
    return json.loads(re.sub(r',(\s*[}\]])', r'\1', text))


def _listed(name):
    """An entry is a name, and perhaps what it changes: ["017", {"levelTime": 90, "difficulty": "Hard"}]"""
    (entries,) = read(ASSETS / 'GlobalSettings' / f'{name}.json').values()
    for file, *changes in entries:
        changed = changes[0] if changes else {}
        level = read(ASSETS / 'levels' / f'{file}.json')
        yield level | {'time': changed.get('levelTime', level['time'])} | changed


LEVELS = list(_listed('LevelListRemoteSettings'))
LOOP = list(_listed('LoopLevelListRemoteSettings'))


def level(index):
    """The one that is played after `index` others."""
    return LEVELS[index] if index < len(LEVELS) else LOOP[(index - len(LEVELS)) % len(LOOP)]
