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
    "net": ([(2.5, 1.3, 38.5), (2.1, 1.2, 38.3)], 52, (0, 0, 0), .3, (-.5, 1.25, 34.2)),
    "post": ([(6.2, .9, 31.0), (5.8, .85, 31.3)], 36, (0, 0, 0), .4, (.2, 1.0, 34.8)),
    "bar": ([(1.6, 5.0, 38.4), (1.3, 4.8, 38.2)], 31, (0, -.4, 0), .74, (0, .4, 33)),
}
FIXED_CAMERAS = {"net", "post", "bar"}


def target_position(scene, name, time):
    """Returns the position of the ball, or of a footballer's chest. Returns None if there is no such footballer."""
    if name == "ball":
        return scene.ball_position(time)
    if name not in scene.footballers:
        return None
    position, _ = scene.footballers[name].placement(time)
    joints, _ = scene.footballers[name].joints(time)
    return np.array([position[0], max(.5, joints[JOINTS.index("chest"), 1]), position[1]])


def is_inside_boards(eye):
    return abs(eye[0]) < HALF_WIDTH + 3.2 and abs(eye[2]) < HALF_LENGTH + 3.2


class ShotDescription:
    """The words that describe a shot in the scene."""

    def __init__(self, scene, line, words):
        self.name = words.pop(0)
        if self.name not in CAMERAS and self.name != "from":
            raise SceneError(f"line {line}: there is no camera '{self.name}'")
        self.offsets, self.lens, self.aim, self.weight, self.second = CAMERAS.get(self.name, (None, None, (0, 0, 0), None, None))
        self.side, self.distance_factor, self.closer = 1, 1, 1
        self.subject, self.look = None, None
        self.positions = [pop_position(words)] if self.name == "from" else []

        while words:
            word = words.pop(0)
            if word == "left":
                self.side = -1
            elif word == "right":
                self.side = 1
            elif word == "near":
                self.distance_factor = .75
            elif word == "far":
                self.distance_factor = 1.25
            elif word == "closer":
                self.closer = .8
            elif word == "to":
                self.positions.append(pop_position(words))
            elif word == "lens":
                self.lens = float(words.pop(0))
            elif word == "look":
                self.look = pop_position(words)
            elif word == "and":
                self.second, self.weight = words.pop(0), self.weight or .5
            elif word == "share":
                self.weight = float(words.pop(0))
            elif word == "ball" or word in scene.footballers:
                self.subject = word
            else:
                raise SceneError(f"line {line}: unknown word '{word}'")


def pop_position(words):
    return np.array([float(words.pop(0)) for _ in range(3)])


def frame_shot(scene, line, start, words, index):
    """Returns the properties of a shot: its time, its field of view, the positions of the camera, and what the camera looks at."""
    end = scene.cameras[index + 1][1] if index + 1 < len(scene.cameras) else scene.end
    described = ShotDescription(scene, line, list(words))
    shot = dict(line=line, name=described.name, start=start, end=end, lens=described.lens or 38, closer=described.closer,
                subject=described.subject, aim=np.zeros(3), settles=True)
    second = described.second
    origin = np.array([scene.origin[0], 0, scene.origin[1]])
    if described.name in FIXED_CAMERAS:
        mirror = [described.side, 1, 1]
        shot |= {"eyes": [np.array(eye, float) * mirror for eye in described.offsets], "subject": described.subject or "ball",
                 "aim": np.array(described.aim)}
        second = np.array(second) * mirror
    elif described.positions:
        shot["eyes"] = [position + origin for position in described.positions]
    else:
        shot |= follow(scene, line, described, start, end)

    if isinstance(second, str) and second == "goal":
        second = np.array([0, 1.3, HALF_LENGTH])
    elif isinstance(second, tuple):
        second = np.array(second, float)
    shot |= {"second": second, "weight": 1 if described.weight is None else described.weight}
    if described.look is not None:
        shot |= {"second": described.look + origin, "weight": 0 if shot["subject"] is None else .5}
    return shot


def follow(scene, line, described, start, end):
    """Returns the properties of a shot whose camera follows a footballer or the ball."""
    subject = described.subject or scene.key
    if subject is None:
        raise SceneError(f"line {line}: specify whom the camera shows")
    targets = [target_position(scene, subject, time) for time in (start, end)]
    ahead = play_direction(scene, described.name, subject, described.second, targets, start, end)

    def camera_positions(side):
        positions = []
        for target, (x, height, z) in zip(targets, described.offsets):
            x, z = rotated(ahead, (x * side * described.distance_factor, z * described.distance_factor))
            if height > 2.5:
                height *= described.distance_factor
            positions.append(np.array([target[0] + x, height, target[2] + z]))
        return positions

    side = described.side
    if not all(map(is_inside_boards, camera_positions(side))):
        side = -side  # otherwise the camera would be behind the advertising boards
    aim_x, aim_height, aim_z = described.aim
    aim_x, aim_z = rotated(ahead, (aim_x * side, aim_z))
    return {"subject": subject, "eyes": camera_positions(side), "aim": np.array([aim_x, aim_height, aim_z]),
            "settles": np.linalg.norm(targets[1] - targets[0]) < 1.5}


def play_direction(scene, camera, subject, second, positions, start, end):
    """Returns the direction in which the footballer in the shot plays, as a yaw. The camera's position is relative to it.
    `positions` are those of the footballer at the start and the end of the shot."""
    middle = (start + end) / 2
    if camera in ("low", "shoulder", "grass", "high"):
        destination = None  # where he plays the ball
        if second == "goal":
            destination = np.array([0, HALF_LENGTH])
        elif second in scene.footballers:
            destination = target_position(scene, second, end)[[0, 2]]
        else:
            destination = next((touch.position for touch in scene.touches
                                if touch.time > middle and touch.position is not None and touch.who != subject), None)
        if destination is not None:
            return heading(destination - positions[0][[0, 2]])

    if subject == "ball" or camera == "wide":
        return 0
    displacement = (positions[1] - positions[0])[[0, 2]]
    if np.linalg.norm(displacement) > 1.5:
        return heading(displacement)
    return scene.footballers[subject].placement(middle)[1]


def camera_view(scene, time):
    """Returns the position and the look target of the camera at a certain time, and the shot with the current field of view."""
    shot = next(shot for shot in reversed(scene.shots) if shot["start"] <= time + 1e-6)
    fraction = min(max((time - shot["start"]) / max(shot["end"] - shot["start"], .01), 0), 1)
    if shot["settles"]:  # the camera slows down towards the end
        fraction = fraction * (2 - fraction)

    eye = shot["eyes"][0] * (1 - fraction) + shot["eyes"][-1] * fraction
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
    return eye, look, shot | {"lens": shot["lens"] * (1 - fraction + fraction * shot["closer"])}


def camera_side(scene, shot):
    """Returns on which side of the line between the goals the camera of a shot is: from -1 (left, seen in the direction of the
    attack) to 1 (right). 0 means that it looks along this line."""
    eye, look, _ = camera_view(scene, (shot["start"] + shot["end"]) / 2)
    return (eye - look)[0] / np.linalg.norm((eye - look)[[0, 2]])


def reverses_play(side, next_side):
    """Returns True if the attack runs in the opposite direction on the screen after a cut between cameras on these sides. Cameras that
    look almost along the line between the goals can follow any other."""
    return side * next_side < 0 and min(abs(side), abs(next_side)) > .4


def project(scene, time, position):
    """Projects a position to the screen. Returns x and y from -1 to 1, and the distance from the camera."""
    eye, look, shot = camera_view(scene, time)
    ahead = (look - eye) / np.linalg.norm(look - eye)
    right = np.cross([0, 1, 0], ahead)
    right /= np.linalg.norm(right)
    offset = position - eye
    depth = offset @ ahead
    half_height = np.tan(np.radians(shot["lens"]) / 2) * max(depth, .01)
    return offset @ right / half_height * 9 / 16, offset @ np.cross(ahead, right) / half_height, depth


def is_visible(scene, time, position):
    across, up, depth = project(scene, time, position)
    return depth > .5 and abs(up) < 1.02 and abs(across) < .98
