"""Calculates the movement of footballers: their motions, their paths between positions, and their pose at any time."""
import copy
import functools
import random

import numpy as np

from dimensions import FIGURE, MOTION_FOLDER, REST, build_figures

RATE = 60
JOINTS = FIGURE.names
PARENTS = [JOINTS.index(FIGURE.joints[n][0]) if FIGURE.joints[n][0] else -1 for n in JOINTS]
OFFSETS = np.array([REST[i] - (REST[p] if p >= 0 else 0) for i, p in enumerate(PARENTS)])
BALL, HIPS = JOINTS.index("ball"), JOINTS.index("hips")
FEET = [JOINTS.index(name) for name in ("foot_r", "toes_r", "foot_l", "toes_l")]
BALL_HEIGHT, GRAVITY = .138, 9.8
CELL = (9.18, 14.15)
# Gaits with their minimum speed in m/s. The fastest gait is first.
GAITS = (("sprint", 6.4), ("run", 4.2), ("jog", 2.0), ("walk", 0))
GAITS_BACKWARDS = (("run_back", 1.6), ("walk_back", 0))
BALL_GAITS = (("dribble_run", 3.9), ("dribble", 0))
MAX_SPEED, MAX_SPEED_WITH_BALL = 8.6, 6.6
# The first steps of a footballer who starts to run: their duration in seconds, and their speeds as fractions of his full speed
FIRST_STEP_DURATION, FIRST_STEP_SPEEDS = .17, (.4, .75)
STANDING_PHASE = .25  # phase of the stride with which a standing footballer starts to run or walk, as in engine/anim/Animator.cpp
SHARP_TURN = 50  # degrees; a footballer who turns further starts with a sidestep
ALONG_GRASS = {"pass_short", "shot_low", "tackle", "slide_tackle", "place_ball", "trap"}
SHOTS = {"shot", "shot_low", "shot_high", "volley", "header", "header_dive", "overhead_kick", "free_kick"}
HELD_POSES = {"recruit_arrive", "fold_arms", "goal_cool", "goal_hug", "gk_beaten"}


class SceneError(Exception):
    pass


def rotated(degrees, v):
    """Rotates a vector on the ground (x, z) by a yaw in degrees."""
    a = np.radians(degrees)
    return np.array([v[0] * np.cos(a) + v[1] * np.sin(a), v[1] * np.cos(a) - v[0] * np.sin(a)])


def heading(v):
    """Returns the yaw in degrees of a direction on the ground (x, z)."""
    return float(np.degrees(np.arctan2(v[0], v[1])))


def angle_difference(a, b):
    """Returns the angle by which a direction must turn from a to b, from -180 to 180."""
    return (b - a + 180) % 360 - 180


# Motions

class Motion:
    """A motion from the folder "motions", sampled at a fixed rate."""

    def __init__(self, description):
        self.name, self.length, self.loop = description["name"], description["length"], description["loop"]
        self.speed, self.state = description.get("speed"), description["state"]
        # The gait before the motion, and the phase of the stride at which the motion can start
        self.enter = description.get("enter", [None, 0])

        # The rotations and offsets of all joints in each sample
        count = round(self.length * RATE) + 1
        times = np.linspace(0, self.length, count)
        self.rotations = np.tile([0, 0, 0, 1.0], (count, len(JOINTS), 1))
        self.translations = np.repeat(OFFSETS[None], count, 0)
        for joint, keys in description["turn"].items():
            self.rotations[:, JOINTS.index(joint)] = build_figures.sample_rotations(keys, times, self.loop)
        for joint, keys in description["move"].items():
            keys = np.array(keys, float)
            self.translations[:, JOINTS.index(joint)] = build_figures.sample_curve(keys[:, 0], keys[:, 1:], times, self.loop)

        # The root motion, which is separated from the pose
        root = self.rotations[:, 0]
        self.yaw = np.degrees(np.unwrap(2 * np.arctan2(root[:, 1], root[:, 3])))
        self.path = self.translations[:, 0][:, [0, 2]] - self.translations[0, 0, [0, 2]]
        self.translations[:, 0, [0, 2]] = 0
        self.rotations[:, 0] = [0, 0, 0, 1]

        event_times = {word: time for time, word, *_ in reversed(description["events"])}
        self.sounds = [(time, rest[0]) for time, word, *rest in description["events"] if word == "sound"]
        self.ball_in, self.ball_out = event_times.get("ball_in"), event_times.get("ball_out")
        self.has_ball = "ball" in description["move"]
        self.touch = self.ball_out if self.ball_out is not None else self.ball_in or 0
        self.ends_lying = self.translations[-1, HIPS, 1] < .7

        # The position of the ball when the footballer touches it, relative to his position at the start
        i = self.frame(self.touch)
        self.touch_offset = self.path[i] + rotated(self.yaw[i], self.translations[i, BALL, [0, 2]])

    def frame(self, time):
        """Returns the index of the sample at a time since the start of the motion."""
        time = time % self.length if self.loop else min(max(time, 0), self.length)
        return min(round(time * RATE), len(self.rotations) - 1)


MOTIONS = {name: Motion(description) for name, description in build_figures.load_motions(MOTION_FOLDER).items()}
for sidestep in ("gk_side_left", "gk_side_right"):
    MOTIONS[sidestep].speed = 1.36  # in m/s; their files don't contain it


def world_joints(rotations, translations, position, yaw):
    """Returns the positions and rotation matrices of all joints in world space."""
    x, y, z, w = rotations.T
    local = np.array([[1 - 2 * (y * y + z * z), 2 * (x * y - w * z), 2 * (x * z + w * y)],
                      [2 * (x * y + w * z), 1 - 2 * (x * x + z * z), 2 * (y * z - w * x)],
                      [2 * (x * z - w * y), 2 * (y * z + w * x), 1 - 2 * (x * x + y * y)]]).transpose(2, 0, 1)
    a = np.radians(yaw)
    turn = np.array([[np.cos(a), 0, np.sin(a)], [0, 1, 0], [-np.sin(a), 0, np.cos(a)]])

    positions, matrices = np.empty((len(JOINTS), 3)), np.empty((len(JOINTS), 3, 3))
    for i, parent in enumerate(PARENTS):
        if parent < 0:
            positions[i] = position[0], translations[i, 1], position[1]
            matrices[i] = turn @ local[i]
        else:
            positions[i] = positions[parent] + matrices[parent] @ translations[i]
            matrices[i] = matrices[parent] @ local[i]
    return positions, matrices


@functools.cache
def matching_phase(gait, motion):
    """Returns the phase of a gait in which the feet are closest to their position at the start of a motion. If a run ends in another
    phase, the footballer lurches forward, because the client keeps his foot in place while it blends both poses."""
    def feet(animation, index):
        return world_joints(animation.rotations[index], animation.translations[index], np.zeros(2), 0)[0][FEET]

    def distance(phase):
        return np.linalg.norm(feet(gait, gait.frame(phase * gait.length)) - feet(motion, 0), axis=1).max()

    return min(np.arange(0, 1, .02), key=distance)


# The parts that a footballer's movement consists of. Each part has the functions placement(time), which
# returns his position and yaw, and pose(time), which returns the rotations and offsets of his joints.

class PlayMotion:
    """Plays a motion and moves the footballer by its root motion. `pace` is a factor for the speed."""

    def __init__(self, start, motion, position, yaw, pace=1):
        self.start, self.motion, self.pace = start, motion, pace
        self.position, self.yaw = np.array(position, float), yaw

    def placement(self, time):
        motion, elapsed = self.motion, (time - self.start) * self.pace
        i = motion.frame(elapsed)
        rounds = int(max(elapsed, 0) // motion.length) if motion.loop else 0
        moved = motion.path[i] + rounds * motion.path[-1]
        return self.position + rotated(self.yaw, moved), self.yaw + motion.yaw[i]

    def pose(self, time):
        i = self.motion.frame((time - self.start) * self.pace)
        return self.motion.rotations[i], self.motion.translations[i]


class Wait:
    """The footballer stands and turns towards the ball."""

    def __init__(self, start, motion, position, yaw, ball):
        self.start, self.motion, self.ball = start, motion, ball  # `ball` is a function that returns the ball's position at a time
        self.position, self.yaw = np.array(position, float), yaw
        self.time_offset = random.random() * 3

    def placement(self, time):
        ball = self.ball(time)
        target_yaw = heading(ball[[0, 2]] - self.position) if ball is not None else self.yaw
        turned_fraction = min(1, max(0, time - self.start) * 2.5)
        return self.position, self.yaw + angle_difference(self.yaw, target_yaw) * turned_fraction

    def pose(self, time):
        i = self.motion.frame(time - self.start + self.time_offset)
        return self.motion.rotations[i], self.motion.translations[i]


class Run:
    """The footballer runs along a smooth curve, which has the directions yaw_a and yaw_b at its ends. The phase of his stride
    depends on the distance covered."""

    def __init__(self, start, end, a, yaw_a, b, yaw_b, with_ball=False, keeps_running=(False, False), backwards=False, phase=0):
        self.start, self.end, self.yaw_a, self.yaw_b = start, end, yaw_a, yaw_b
        self.backwards, self.phase = backwards, phase
        a, b = np.array(a, float), np.array(b, float)
        distance, ahead = np.linalg.norm(b - a), heading(b - a)
        self.arrival_yaw = ahead + 180 * backwards

        def tangent(yaw, keeps):
            turn = angle_difference(ahead, yaw)
            if abs(turn) > SHARP_TURN and not backwards:  # sharp turns begin with a sidestep
                return rotated(ahead + np.clip(turn, -100, 100), (0, np.clip(distance * .8, .7, 2.4)))
            return rotated(yaw if keeps else ahead, (0, distance * .8))

        s = np.linspace(0, 1, 41)[:, None]
        self.path = ((2 * s**3 - 3 * s**2 + 1) * a + (s**3 - 2 * s**2 + s) * tangent(yaw_a, keeps_running[0])
                    + (3 * s**2 - 2 * s**3) * b + (s**3 - s**2) * tangent(yaw_b, keeps_running[1]))
        steps = np.linalg.norm(np.diff(self.path, axis=0), axis=1)
        self.covered = np.append(0, np.cumsum(steps))  # distance from the start at each point of the path
        self.speed = self.covered[-1] / max(end - start, 1e-6)

        self.gaits = BALL_GAITS if with_ball else GAITS
        if backwards:
            self.gaits = GAITS_BACKWARDS
        self.motion = self.gait_at(self.speed)

    def gait_at(self, speed):
        return MOTIONS[next(name for name, min_speed in self.gaits if speed >= min_speed)]

    def covered_distance(self, time):
        return min(max((time - self.start) / (self.end - self.start), 0), 1) * self.covered[-1]

    def position_after(self, distance):
        return np.array([np.interp(distance, self.covered, self.path[:, axis]) for axis in (0, 1)])

    def placement(self, time):
        distance = self.covered_distance(time)
        i = max(1, min(np.searchsorted(self.covered, distance), len(self.path) - 1))
        yaw = heading(self.path[i] - self.path[i - 1]) + 180 * self.backwards

        # He turns from his previous direction at the start, and to the next one at the end.
        elapsed, remaining = time - self.start, self.end - time
        if elapsed < .3:
            yaw = self.yaw_a + angle_difference(self.yaw_a, yaw) * max(elapsed, 0) / .3
        if remaining < .2:
            yaw = yaw + angle_difference(yaw, self.yaw_b) * (1 - max(remaining, 0) / .2)
        return self.position_after(distance), yaw

    def skip_start(self, metres):
        """Removes the first metres of the path, because the motion for starting to run covers them."""
        self.start += metres / self.speed
        remaining = np.linspace(metres, self.covered[-1], len(self.path))
        self.path = self.position_after(remaining).T
        self.covered = remaining - metres
        self.yaw_a = heading(self.path[1] - self.path[0])

    def with_first_steps(self, scene_end):
        """Splits the run into parts with increasing speeds, because nobody reaches full speed with the first step. If it lasts until
        the end of the scene, the footballer may not get quite as far."""
        duration, distance = self.end - self.start, self.covered[-1]
        is_short = distance < 1.5 or duration < .3
        if is_short or self.speed < 3:
            return [self]

        # The full speed is higher than before, because it must make up for the slow first steps.
        step = min(FIRST_STEP_DURATION, duration / 6)
        speed = distance / (duration - step * sum(1 - fraction for fraction in FIRST_STEP_SPEEDS))
        max_speed = max(self.speed, MAX_SPEED_WITH_BALL if self.gaits is BALL_GAITS else MAX_SPEED)
        if speed > max_speed and self.end < scene_end - .05:
            return [self]

        speed = min(speed, max_speed)
        parts, time, covered, phase = [], self.start, 0, self.stride_phase(self.start)
        durations = [step] * len(FIRST_STEP_SPEEDS) + [duration - step * len(FIRST_STEP_SPEEDS)]
        for part_duration, fraction in zip(durations, (*FIRST_STEP_SPEEDS, 1)):
            end = min(covered + speed * fraction * part_duration, distance)
            part = self.section(time, time + part_duration, covered, end)
            part.phase += phase - part.stride_phase(time)
            parts.append(part)
            time, covered, phase = time + part_duration, end, part.phase
        return parts

    def section(self, start, end, first_metre, last_metre):
        """Returns the part of the run between two distances from its start."""
        part = copy.copy(self)
        part.start, part.end = start, end
        part.path = self.position_after(np.linspace(first_metre, last_metre, len(self.path))).T
        part.covered = np.linspace(0, last_metre - first_metre, len(self.path))
        part.speed = part.covered[-1] / (end - start)
        if self.motion is self.gait_at(self.speed):
            part.motion = self.gait_at(part.speed)
        if first_metre > 0:
            part.yaw_a = heading(part.path[1] - part.path[0])
        if last_metre < self.covered[-1]:
            part.yaw_b = part.arrival_yaw = heading(part.path[-1] - part.path[-2])
        return part

    def stride_phase(self, time):
        stride_length = self.motion.speed * self.motion.length
        return ((self.covered_distance(time) - self.covered[-1]) / stride_length + self.phase) % 1

    def pose(self, time):
        i = self.motion.frame(self.stride_phase(time) * self.motion.length)
        return self.motion.rotations[i], self.motion.translations[i]


class Sidestep(Run):
    """A goalkeeper moves sideways and keeps facing the same direction."""

    def __init__(self, start, end, a, b, yaw):
        direction = heading(b - a)
        super().__init__(start, end, a, direction, b, direction)
        self.a, self.b, self.arrival_yaw = a, b, yaw
        self.motion = MOTIONS["gk_side_right" if angle_difference(yaw, direction) > 0 else "gk_side_left"]

    def placement(self, time):
        fraction = min(max((time - self.start) / (self.end - self.start), 0), 1)
        return self.a + (self.b - self.a) * fraction, self.arrival_yaw


def add_starts_and_stops(parts, end):
    """Adds motions for starting and stopping before and after runs. Stopping takes two steps and begins at the matching phase of
    the stride."""
    all_parts = parts[:1]
    for i, part in enumerate(parts[1:], 1):
        before = all_parts[-1]
        if isinstance(part, Wait) and isinstance(before, Run):
            next_start = parts[i + 1].start if i + 1 < len(parts) else end + 9
            stop = make_stop(before, next_start)
            if stop:
                all_parts.append(stop)
                stop_end = stop.start + stop.motion.length / stop.pace
                part = Wait(stop_end, part.motion, *stop.placement(stop_end), part.ball)
        elif isinstance(part, Run) and not isinstance(before, Run):
            start = make_start(before, part, is_first=len(all_parts) == 1) if before.motion.name.startswith("idle") else None
            if start:
                all_parts.append(start)
                first_phase = .5 if start.motion.name == "start" else 0
            else:
                first_phase = STANDING_PHASE if before.motion.loop else 0
            part.phase += first_phase - part.stride_phase(part.start)
            if not start and not isinstance(part, Sidestep) and not part.backwards and is_slower(before, part):
                all_parts += part.with_first_steps(end)
                continue
        all_parts.append(part)
    return all_parts


def is_slower(part, run):
    """Returns True if a footballer moves at less than half the speed of the following run at the end of this part."""
    distance = np.linalg.norm(part.placement(run.start)[0] - part.placement(run.start - .1)[0])
    return distance < .1 * run.speed / 2


def make_stop(run, latest_end):
    """Returns the motion for stopping at the end of a run, or None if the gait is unsuitable or there isn't enough time."""
    if run.backwards or run.motion.name not in ("jog", "run", "sprint"):
        return None

    # Stop with the foot whose stride begins closer to the ideal time.
    ideal_start = run.end - MOTIONS["stop"].path[-1][1] / run.speed
    stride_duration = run.motion.length * run.motion.speed / run.speed
    choices = []
    for name in ("stop", "stop_left"):
        phase_error = (MOTIONS[name].enter[1] - run.stride_phase(ideal_start) + .5) % 1 - .5
        choices.append((abs(phase_error), ideal_start + phase_error * stride_duration, name))
    _, start, name = min(choices)

    pace = np.clip(run.speed / 5.3, .7, 1.3)
    if start < run.start + .1 or start + MOTIONS["stop"].length / pace > latest_end:
        return None
    position, yaw = run.placement(start)
    if start + .03 < run.end:
        yaw = heading(run.placement(start + .03)[0] - position)
    return PlayMotion(start, MOTIONS[name], position, yaw, pace)


def make_start(wait, run, is_first):
    """Returns the motion for starting to run, or None if the run is too short or too slow for it. After it, the gait "run"
    continues with the left foot, all other gaits with the right foot. The motion can begin before the scene if `is_first` is
    True."""
    motion = MOTIONS["start" if run.motion.name == "run" else "start_left"]
    distance = motion.path[-1][1]
    if run.backwards or run.motion.name not in ("jog", "run", "sprint", "run_call") or run.covered[-1] < distance + 1:
        return None

    pace = np.clip(run.speed / 5.4, .6, 1.25)
    start = run.start + distance / run.speed - motion.length / pace
    yaw = heading(run.position_after(distance) - run.path[0])
    is_too_early = not is_first and start < wait.start + .1
    turns_too_far = abs(angle_difference(wait.placement(start)[1], yaw)) > 110
    if is_too_early or turns_too_far:
        return None

    run.skip_start(distance)
    return PlayMotion(start, motion, run.path[0] - rotated(yaw, (0, distance)), yaw, pace)


class Footballer:
    """A footballer of a scene: the actions that the scene lists, and the parts of his movement, in order of time."""

    def __init__(self, name):
        self.name, self.is_keeper = name, name.endswith("K")
        self.parts, self.actions = [], []
        side = name[0]
        first_number = {"A": 10, "D": 4}[side]
        self.figure = (side + "K", 1) if self.is_keeper else (side, first_number + int(name[1:]) - 1)

    def part_index(self, time):
        i = 0
        while i + 1 < len(self.parts) and self.parts[i + 1].start <= time + 1e-6:
            i += 1
        return i

    def placement(self, time):
        return self.parts[self.part_index(time)].placement(time)

    def joints(self, time):
        """Returns the positions and rotation matrices of all joints in world space."""
        i = self.part_index(time)
        part = self.parts[i]
        position, yaw = part.placement(time)
        rotations, translations = part.pose(time)

        fade_duration = .08 if part.motion.name in SHOTS or "dive" in part.motion.name else .15
        if i and time - part.start < fade_duration:
            rotations, translations = blend_poses(self.parts[i - 1].pose(time), (rotations, translations), (time - part.start) / fade_duration)
        return world_joints(rotations, translations, position, yaw)


def blend_poses(old, new, fraction):
    """Returns a pose between two others. The ball isn't blended."""
    (old_rotations, old_translations), (rotations, translations) = old, new
    sign = np.sign((old_rotations * rotations).sum(1, keepdims=True) + 1e-9)  # quaternions with opposite signs describe the same rotation
    rotations = old_rotations * sign * (1 - fraction) + rotations * fraction
    rotations = rotations / np.linalg.norm(rotations, axis=1, keepdims=True)

    is_ball = np.arange(len(JOINTS))[:, None] == BALL
    translations = np.where(is_ball, translations, old_translations * (1 - fraction) + translations * fraction)
    return rotations, translations
