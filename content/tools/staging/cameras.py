"""Defines the cameras of match scenes, and calculates what they see."""
import numpy as np

from dimensions import HALF_LENGTH, HALF_WIDTH
from movement import JOINTS, SceneError, heading, rotated

# The values of each camera:
# - its positions at the start and the end of a shot (x, height, z), relative to the footballer or ball that it follows. The
#   attack runs towards +z
# - its vertical field of view in degrees
# - the offset of the look target from the footballer's chest, which leaves space in front of him
# - the weight of this look target, and a second look target with the remaining weight
CAMERAS = {
    "wide": ([(6.5, 2.3, -6.0), (5.9, 2.0, -5.3)], 28, (-.3, -.1, 1.3), None, None),
    "beside": ([(8.4, 1.15, 1.4), (8.4, 1.05, -.4)], 25, (0, 0, .9), None, None),
    "shoulder": ([(1.7, 2.0, -6.3), (1.6, 1.9, -5.9)], 32, (0, -.35, 0), .7, "ball"),
    "low": ([(2.6, 1.0, -5.2), (2.3, .9, -4.7)], 37, (0, -1.0, 0), .8, "goal"),  # the ball is visible between or above the panels of a duel
    "grass": ([(7.6, .3, 1.2), (7.2, .3, .6)], 29, (0, -.8, .5), None, None),
    "high": ([(1.2, 5.4, -7.8), (1.0, 4.9, -7.0)], 34, (0, -.6, 0), .82, "goal"),
    "front": ([(2.6, 1.1, 9.6), (2.3, 1.0, 9.0)], 23, (-.5, -.15, 0), None, None),
    "face": ([(1.1, 1.5, 4.0), (1.0, 1.5, 3.7)], 25, (-.3, .15, 0), None, None),
    "boots": ([(2.6, .3, 3.1), (2.3, .35, 2.8)], 44, (-.2, -.1, .3), None, None),
    "above": ([(3.6, 5.2, -5.6), (3.2, 4.4, -5.4)], 30, (0, -.1, 1.2), None, None),
    # Fixed cameras at the attacked goal, with absolute positions
    "net": ([(2.5, .8, 38.5), (2.1, .7, 38.3)], 52, (0, 0, 0), .3, (-.5, 1.25, 34.2)),
    "post": ([(6.2, .9, 31.0), (5.8, .85, 31.3)], 36, (0, 0, 0), .4, (.2, 1.0, 34.8)),
    "bar": ([(1.6, 5.0, 38.4), (1.3, 4.8, 38.2)], 31, (0, -.4, 0), .74, (0, .4, 33)),
}
FIXED_CAMERAS = {"net", "post", "bar"}


def target_position(scene, name, time):
    if name == "ball":
        return scene.ball_position(time)
    if name not in scene.footballers:
        return None
    position, _ = scene.footballers[name].placement(time)
    joints, _ = scene.footballers[name].joints(time)
    return np.array([position[0], max(.5, joints[JOINTS.index("chest"), 1]), position[1]])


def is_inside_boards(eye):
    return abs(eye[0]) < HALF_WIDTH + 3.2 and abs(eye[2]) < HALF_LENGTH + 3.2


def frame_shot(scene, number, start, words, index):
    end = scene.cameras[index + 1][1] if index + 1 < len(scene.cameras) else scene.end
    words = list(words)
    name = words.pop(0)
    shot = dict(line=number, name=name, start=start, end=end, subject=None, second=None, weight=1.0, closer=1, settles=True, aim=np.zeros(3))
    offsets, lens, aim, weight, second = None, None, (0, 0, 0), None, None
    if name in CAMERAS:
        offsets, lens, aim, weight, second = CAMERAS[name]
        offsets = [np.array(o, float) for o in offsets]
    elif name != "from":
        raise SceneError(f"line {number}: there is no camera '{name}'")
    side_sign, distance_factor, fixed, free_look = 1, 1, [], None
    if name == "from":
        fixed.append([float(words.pop(0)) for _ in range(3)])
    while words:
        word = words.pop(0)
        if word == "left":
            side_sign = -1
        elif word == "right":
            side_sign = 1
        elif word == "near":
            distance_factor = .75
        elif word == "far":
            distance_factor = 1.25
        elif word == "closer":
            shot["closer"] = .8
        elif word == "to":
            fixed.append([float(words.pop(0)) for _ in range(3)])
        elif word == "lens":
            lens = float(words.pop(0))
        elif word == "look":
            free_look = [float(words.pop(0)) for _ in range(3)]
        elif word == "and":
            second, weight = words.pop(0), weight or .5
        elif word == "share":
            weight = float(words.pop(0))
        elif word == "ball" or word in scene.footballers:
            shot["subject"] = word
        else:
            raise SceneError(f"line {number}: unknown word '{word}'")
    shot["lens"] = lens or 38
    origin = np.array([scene.origin[0], 0, scene.origin[1]])
    if name in FIXED_CAMERAS:
        shot["eyes"] = [o * [side_sign, 1, 1] for o in offsets]
        second = np.array(second) * [side_sign, 1, 1]
        shot["subject"], shot["aim"] = shot["subject"] or "ball", np.array(aim)
    elif fixed:
        shot["eyes"] = [np.array(p) + origin for p in fixed]
    else:
        subject = shot["subject"] or scene.key
        if subject is None:
            raise SceneError(f"line {number}: specify whom the camera shows")
        shot["subject"] = subject
        positions = [target_position(scene, subject, t) for t in (start, end)]
        ahead = play_direction(scene, name, subject, second, positions, start, end)
        shot["settles"] = np.linalg.norm(positions[1] - positions[0]) < 1.5
        for side in (side_sign, -side_sign):  # switches to the other side if the camera would be behind the advertising boards
            shot["eyes"] = []
            for p, (x, h, z) in zip(positions, (offsets * 2)[:2]):
                x, z = rotated(ahead, (x * side * distance_factor, z * distance_factor))
                shot["eyes"].append(np.array([p[0] + x, h * (distance_factor if h > 2.5 else 1), p[2] + z]))
            if all(is_inside_boards(eye) for eye in shot["eyes"]):
                break
        x, z = rotated(ahead, (aim[0] * side, aim[2]))
        shot["aim"] = np.array([x, aim[1], z])
    if isinstance(second, str) and second == "goal":
        second = np.array([0, 1.3, HALF_LENGTH])
    elif isinstance(second, tuple):
        second = np.array(second, float)
    shot["second"], shot["weight"] = second, 1 if weight is None else weight
    if free_look:
        shot["second"], shot["weight"] = np.array(free_look) + origin, 0 if shot["subject"] is None else .5
    return shot


def play_direction(scene, name, subject, second, positions, start, end):
    """Returns the direction in which the footballer in the shot plays, as a yaw. The camera's position is relative to it."""
    if name in ("low", "shoulder", "grass", "high"):
        aim = np.array([0, 0, HALF_LENGTH]) if second == "goal" else None
        if aim is None and second in scene.footballers:
            aim = target_position(scene, second, end)
        if aim is None:
            next_touch = next((m for m in scene.touches if m.time > (start + end) / 2 and m.position is not None and m.who != subject), None)
            aim = None if next_touch is None else np.array([next_touch.position[0], 0, next_touch.position[1]])
        if aim is not None:
            return heading((aim - positions[0])[[0, 2]])
    displacement = (positions[1] - positions[0])[[0, 2]]
    if subject == "ball" or name == "wide":
        return 0
    return heading(displacement) if np.linalg.norm(displacement) > 1.5 else scene.footballers[subject].placement((start + end) / 2)[1]


def camera_view(scene, time):
    """Returns the position and the look target of the camera at a certain time, and the shot with the current field of view."""
    shot = next(s for s in reversed(scene.shots) if s["start"] <= time + 1e-6)
    s = min(max((time - shot["start"]) / max(shot["end"] - shot["start"], .01), 0), 1)
    if shot["settles"]:
        s = s * (2 - s)
    eye = shot["eyes"][0] * (1 - s) + shot["eyes"][-1] * s
    second = shot["second"]
    if isinstance(second, str):
        second = target_position(scene, second, time)
    first = target_position(scene, shot["subject"], time) if shot["subject"] else None
    if first is None:
        look = second
    elif second is None:
        look = first + shot["aim"]
    else:
        look = second + (first + shot["aim"] - second) * shot["weight"]
    return eye, look, shot | {"lens": shot["lens"] * (1 - s + s * shot["closer"])}


def project(scene, time, position):
    """Projects a position to the screen. Returns x and y from -1 to 1, and the distance from the camera."""
    eye, look, shot = camera_view(scene, time)
    ahead = (look - eye) / np.linalg.norm(look - eye)
    right = np.cross([0, 1, 0], ahead)
    right /= np.linalg.norm(right)
    v = position - eye
    depth = v @ ahead
    half_height = np.tan(np.radians(shot["lens"]) / 2) * max(depth, .01)
    return v @ right / half_height * 9 / 16, v @ np.cross(ahead, right) / half_height, depth


def is_visible(scene, time, position):
    across, up, depth = project(scene, time, position)
    return depth > .5 and abs(up) < 1.02 and abs(across) < .98
