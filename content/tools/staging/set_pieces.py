"""The rules that say where footballers may stand at a kick-off, free kick, corner or penalty."""
import numpy as np

from dimensions import HALF_LENGTH, STADIUM
from movement import BALL_HEIGHT

PENALTY_AREA_HALF_WIDTH, PENALTY_AREA_LENGTH = STADIUM["pitch"]["box"]
PENALTY_SPOT_Z = HALF_LENGTH - STADIUM["pitch"]["spot"]
MIN_DISTANCE = 6.0  # of opponents from the ball
MIN_KICKOFF_DISTANCE = 6.4  # slightly outside the centre circle


def is_kickoff(scene):
    return any(cue.name == "kick-off" for cue in scene.cues)


def find_set_piece(scene):
    """Returns the touch that brings a resting ball into play. Returns None if the ball is in play when the scene begins."""
    if is_kickoff(scene):
        return scene.touches[0]
    if len(scene.touches) < 2:
        return None
    ball, kick = scene.touches[:2]
    is_resting = ball.who == "ball" and ball.height <= BALL_HEIGHT and np.array_equal(ball.position, kick.position)
    return kick if is_resting else None


def is_penalty(kick):
    return kick.position[0] == 0 and abs(kick.position[1] - PENALTY_SPOT_Z) < .1


def is_allowed(kick, name, position):
    """Returns False if a footballer may not stand at this position until the kick is taken."""
    x, z = position
    distance = np.linalg.norm(position - kick.position)
    if name == kick.who or name == "DK":
        return True
    if np.linalg.norm(kick.position) < 1:  # kick-off
        return z < -.5 if name[0] == "A" else z > .5 and distance > MIN_KICKOFF_DISTANCE
    if is_penalty(kick):
        is_in_area = abs(x) < PENALTY_AREA_HALF_WIDTH and z > HALF_LENGTH - PENALTY_AREA_LENGTH
        return not is_in_area and z < kick.position[1] and distance > MIN_DISTANCE
    return name[0] == "A" or distance > MIN_DISTANCE
