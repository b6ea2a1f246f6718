"""Checks that the attack runs in the same direction on the screen before and after each cut between the scenes of a highlight.
Exits with 1 and prints the highlight and its scenes if it doesn't."""
import json
import re
import sys
from pathlib import Path

ROOT = Path(__file__).resolve().parents[3]
sys.path.insert(0, str(ROOT / "content" / "tools" / "staging"))
from cameras import camera_side, reverses_play  # noqa: E402
from make_scenes import mirrored_cell  # noqa: E402
from scene import Scene  # noqa: E402

ALTERNATIVES = {15, 16, 17}  # highlights that only show one of their scenes


class SceneWithoutOthers(Scene):
    """A scene without additional footballers, because they don't influence the cameras and take long to plan."""

    def complete(self):
        pass


def read_rows(table):
    text = (ROOT / "sample" / "tables" / f"{table}.json").read_text()
    text = re.sub(r"^\s*//.*", "", text, flags=re.MULTILINE)
    return json.loads(re.sub(r",(\s*[\]}])", r"\1", text))["rows"]


def find_sources():
    """Returns the path of each scene's description, and whether the scene is its mirrored version."""
    sources = {}
    for path in (ROOT / "content" / "staging").glob("*.scene"):
        sources[path.stem] = path, False
        for name in re.findall(r"^wing (\S+)", path.read_text(), re.MULTILINE):
            sources[name] = path, True
    return sources


def main():
    names = {row[0]: row[2] for row in read_rows("m_match_scene")}
    sources, sides = find_sources(), {}

    def sides_of(name, cell):
        """Returns the camera sides of the first and the last shot."""
        if (name, cell) not in sides:
            path, is_mirrored = sources[name]
            scene = SceneWithoutOthers(path, mirrored_cell(cell) if is_mirrored else cell)
            sides[name, cell] = [camera_side(scene, shot) * (-1 if is_mirrored else 1) for shot in (scene.shots[0], scene.shots[-1])]
        return sides[name, cell]

    cut_count = reversal_count = 0
    for highlight, _, *columns in read_rows("m_match_highlight"):
        scenes = [(names[scene], cell) for scene, cell in zip(columns[::2], columns[1::2]) if scene]
        for before, after in zip(scenes, scenes[1:]) if highlight not in ALTERNATIVES else ():
            cut_count += 1
            if reverses_play(sides_of(*before)[1], sides_of(*after)[0]):
                reversal_count += 1
                print(f"m_match_highlight {highlight}: the camera jumps to the other side of play between {before[0]} and {after[0]}")
    print(cut_count, "cuts,", reversal_count, "wrong")
    return reversal_count > 0 or cut_count == 0


sys.exit(main())
