"""Checks the cuts between the scenes of a highlight: the attack must run in the same direction on the screen before and after them, and
continue near the place where it was. Exits with 1 and prints the highlight and its scenes if it doesn't."""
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
LONGEST_JUMP = 8  # of the ball at a cut, sideways or back, in metres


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
    sources, ends = find_sources(), {}

    def ends_of(name, cell):
        """Returns the side of the camera and the position of the ball (x z) at the start and the end of a scene."""
        if (name, cell) not in ends:
            path, is_mirrored = sources[name]
            scene = SceneWithoutOthers(path, mirrored_cell(cell) if is_mirrored else cell)
            sign = -1 if is_mirrored else 1
            ends[name, cell] = []
            for shot, time in (scene.shots[0], 0), (scene.shots[-1], scene.end - .02):
                x, _, z = scene.ball_position(time) if scene.touches else (0, 0, 0)
                ends[name, cell].append((camera_side(scene, shot) * sign, x * sign, z))
        return ends[name, cell]

    cut_count = error_count = 0
    for highlight, duel, *columns in read_rows("m_match_highlight"):
        scenes = [(names[scene], cell) for scene, cell in zip(columns[::2], columns[1::2]) if scene]
        for before, after in zip(scenes, scenes[1:]) if highlight not in ALTERNATIVES else ():
            cut_count += 1
            (side, x, z), (next_side, next_x, next_z) = ends_of(*before)[1], ends_of(*after)[0]
            errors = []
            if reverses_play(side, next_side):
                errors.append("the camera jumps to the other side of play")
            if duel and max(abs(next_x - x), z - next_z) > LONGEST_JUMP:  # without a duel, it's a foul, and play has stopped
                errors.append("the ball jumps")
            for error in errors:
                print(f"m_match_highlight {highlight}: {error} between {before[0]} and {after[0]}")
            error_count += len(errors)
    print(cut_count, "cuts,", error_count, "wrong")
    return error_count > 0 or cut_count == 0


sys.exit(main())
