"""Checks scenes for mistakes that viewers would notice, such as footballers who collide or hide the ball."""
import itertools

import numpy as np

from cameras import (FIXED_CAMERAS, camera_side, camera_view, is_inside_boards, is_visible, project, reverses_play,
                     target_position)
from dimensions import GOAL_HEIGHT, GOAL_WIDTH, HALF_LENGTH, HALF_WIDTH
from movement import BALL, JOINTS, MAX_SPEED, SHOTS, PlayMotion, Run, angle_difference
from set_pieces import find_set_piece, is_allowed

TOES = [JOINTS.index("toes_r"), JOINTS.index("toes_l")]
TORSO = [JOINTS.index(name) for name in ("hips", "spine", "chest", "neck", "head")]
MIN_TORSO_DISTANCE = .22  # in metres, between the spines of two footballers who touch each other
LONGEST_SLIDE, LONGEST_JUMP = 1.1, 0.3
CONTACT = {"goal_hug", "jostle", "handshake", "slide_tackle", "tackle", "fouled", "jump", "header", "wall"}


def check(scene):
    check_cast(scene)
    check_ball(scene)
    check_touches(scene)
    check_flight(scene)
    check_goal(scene)
    check_goal_visibility(scene)
    check_positions(scene)
    check_set_piece(scene)
    check_touch_visibility(scene)
    check_obstruction(scene)
    check_key_footballer(scene)
    check_camera_side(scene)
    check_collisions(scene)
    check_turns(scene)
    check_speeds(scene)
    check_steps(scene)
    check_panels(scene)
    if scene.cell == scene.cells[0]:  # footballers move in the same way in all cells, so one check is enough
        check_feet(scene)


def check_cast(scene):
    """The numbers of footballers (A1, A2, …) must not have gaps, because the client assigns footballers to them in order."""
    for side in "AD":
        numbers = {int(action.who[1:]) for action in scene.actions if action.who[0] == side and action.who != side + "K"}
        gaps = set(range(1, max(numbers, default=0))) - numbers
        if gaps:
            line = min(action.line for action in scene.actions if action.who == f"{side}{max(numbers)}")
            scene.report(line, f"{side}{max(numbers)} is used, but not {side}{min(gaps)}")


def check_ball(scene):
    """The ball must move from touch to touch in a plausible way."""
    for action, next_touch in zip(scene.touches, scene.touches[1:]):
        keeps_ball = action.who != "ball" and not action.releases
        if next_touch.time - action.time < .02:
            scene.report(next_touch.line, "two touches at once")
        elif action.who == next_touch.who and not action.releases:
            continue
        elif keeps_ball and next_touch.who != "ball":
            check_loss(scene, action, next_touch)
        else:
            check_pass(scene, action, next_touch)


def check_loss(scene, action, next_touch):
    """Only a tackle can take the ball from a footballer who has it, and it must reach the ball."""
    if next_touch.word not in ("tackle", "slide_tackle"):
        scene.report(next_touch.line, f"{next_touch.who} gets the ball, but {action.who} hasn't played it")
        return
    gap = np.linalg.norm(scene.carried_ball_position(action.who, next_touch.time) - scene.touch_position(next_touch, next_touch.time))
    if gap > .9:
        scene.report(next_touch.line, f"{next_touch.who} reaches for the ball {gap:.1f} m from where {action.who} has it")


def check_pass(scene, action, next_touch):
    a, b = scene.touch_position(action, action.time), scene.touch_position(next_touch, next_touch.time)
    distance = np.linalg.norm(b - a)
    speed = distance / (next_touch.time - action.time)
    if speed > 34:
        scene.report(next_touch.line, f"the ball is too fast: {speed:.0f} m/s")
    if speed < 3 and action.who != "ball" and b[1] < .5 and distance > 1.5:
        scene.report(next_touch.line, f"the ball is too slow: {speed:.1f} m/s")


def check_touches(scene):
    """The ball must be where the motion of a footballer touches it."""
    for action in scene.touches:
        if action.who == "ball" or action.position is None or not action.motion or not action.motion.touch:
            continue
        footballer = scene.footballers[action.who]
        part = footballer.parts[footballer.part_index(action.time)]
        if part.motion is action.motion:
            gap = np.linalg.norm(footballer.joints(action.time)[0][BALL][[0, 2]] - action.position)
            if gap > .35:
                scene.report(action.line, f"ball and {action.who} are {gap:.1f} m apart when he should touch it")


def check_flight(scene):
    """Between two frames, the ball must not move much further than in the frames before and after."""
    if not scene.touches or scene.end <= 0:
        return
    times = np.arange(0, scene.end, 1 / 30)
    path = np.array([scene.ball_position(time) for time in times])
    steps = np.linalg.norm(np.diff(path, axis=0), axis=1)
    for time, before, step, after in zip(times[1:], steps, steps[1:], steps[2:]):
        if step > 2 * max(before, after) + LONGEST_JUMP:
            line = max((m.line for m in scene.touches if m.time <= time + .1), default=1)
            scene.report(line, f"the ball jumps by {step:.1f} m at {time:.1f}")


def check_goal(scene):
    """A scene must contain 'show goal' if and only if the ball crosses the goal line between the posts."""
    shows_goal = any(cue.kind == "show" and cue.name == "goal" for cue in scene.cues)
    times = np.arange(0, scene.end, 1 / 60) if scene.touches else []
    path = [scene.ball_position(time) for time in times]
    crossings = [(time, after) for time, before, after in zip(times[1:], path, path[1:]) if before[2] <= HALF_LENGTH < after[2]]
    goals = [time for time, (x, height, _) in crossings if abs(x) < GOAL_WIDTH / 2 and height < GOAL_HEIGHT]
    if bool(goals) == shows_goal:
        return

    time = goals[0] if goals else scene.end
    line = max((touch.line for touch in scene.touches if touch.time <= time), default=1)
    if goals:
        scene.report(line, f"the ball enters the goal at {time:.1f}, but there is no 'show goal'")
    else:
        scene.report(line, "there is a 'show goal', but the ball doesn't enter the goal")


def check_goal_visibility(scene):
    """After a goal, viewers must see the ball inside the frame of the goal. Otherwise, they think that it has missed."""
    for cue in scene.cues:
        if (cue.kind, cue.name) != ("show", "goal"):
            continue
        time = cue.time + .1
        eye, ball = camera_view(scene, time)[0], scene.ball_position(time)
        x, height, _ = eye + (ball - eye) * (HALF_LENGTH - eye[2]) / (ball[2] - eye[2])  # where the line of sight crosses the goal line
        if abs(x) > GOAL_WIDTH / 2 - .2 or height > GOAL_HEIGHT:
            scene.report(cue.line, "the ball in the net seems to be outside the goal, or is hidden by the near post")


def check_positions(scene):
    for action in scene.actions:
        if action.position is not None and scene.anywhere and (np.abs(action.position) > [HALF_WIDTH, HALF_LENGTH]).any():
            scene.report(action.line, f"{action.who} is off the pitch")
    for shot in scene.shots:
        if shot["name"] == "from":
            continue
        if not all(is_inside_boards(eye) for eye in shot["eyes"]):
            scene.report(shot["line"], "the camera is behind the advertising boards")
        is_in_goal = any(abs(eye[0]) < 3.8 and eye[2] > HALF_LENGTH - .3 for eye in shot["eyes"])
        if is_in_goal and shot["name"] not in FIXED_CAMERAS:
            scene.report(shot["line"], "the camera is inside the goal")


def check_set_piece(scene):
    """When a set piece is taken, nobody may be too close to the ball, in the penalty area or in the wrong half."""
    kick = find_set_piece(scene)
    if kick is None:
        return
    for name, footballer in scene.footballers.items():
        position = footballer.placement(kick.time)[0]
        if not is_allowed(kick, name, position):
            scene.report(line_of(scene, (name,), kick.time), f"{name} may not be at {position.round(1)} when {kick.who} takes the kick")


def check_camera_side(scene):
    """While the ball is in play, all cameras must be on the same side of the line between the goals. Otherwise viewers lose track
    of the direction of play."""
    if not scene.touches:
        return
    for before, shot in zip(scene.shots, scene.shots[1:]):
        if reverses_play(camera_side(scene, before), camera_side(scene, shot)):
            scene.report(shot["line"], "the camera jumps to the other side of play")


def check_touch_visibility(scene):
    """Footballers must be visible from head to foot when they touch the ball."""
    for action in scene.actions:
        is_noticed = not action.motion or action.motion.touch or action.who == scene.key
        if not action.touches or action.who == "ball" or not .05 < action.time < scene.end or not is_noticed:
            continue
        x, z = scene.footballers[action.who].placement(action.time)[0]
        for height, body_part in ((.15, "feet are"), (1.7, "head is")):
            if not is_visible(scene, action.time, np.array([x, height, z])):
                scene.report(action.line, f"{action.who}'s {body_part} not visible when he touches the ball")
                break


def check_obstruction(scene):
    """Nobody may be too close to the camera or hide the footballer whom it shows."""
    presents_footballer = any(cue.name == "player" for cue in scene.cues)
    if presents_footballer:  # he can fill the frame
        return

    listed = {action.who for action in scene.actions if action.who != "ball"} | {"DK", "AK"} & set(scene.footballers)
    for time in np.arange(0, scene.end, .1):
        eye, _, shot = camera_view(scene, time)
        subject = shot["subject"] if shot["subject"] in scene.footballers else None
        target = target_position(scene, subject, time) if subject else None
        for name in sorted(listed - {subject}):
            position = scene.footballers[name].placement(time)[0]
            line = max((action.line for action in scene.footballers[name].actions if action.time <= time + .8), default=shot["line"])
            distance = np.linalg.norm(position - eye[[0, 2]])
            target_distance = np.linalg.norm((target - eye)[[0, 2]]) if target is not None else 0
            is_close = distance < 5 and (distance < 2.3 or distance < .68 * target_distance)
            if is_close and is_visible(scene, time, np.array([position[0], 1.0, position[1]])):
                scene.report(line, f"{name} is too close to the camera at {time:.1f}")
            elif target is not None and hides(eye, target, position) and target_position(scene, name, time)[1] > .8:
                scene.report(line, f"{name} hides {subject} at {time:.1f}")


def hides(eye, target, position):
    """Returns True if a standing footballer at this position is between the camera and its target."""
    line = target - eye
    ground_line = line[[0, 2]]
    fraction = (position - eye[[0, 2]]) @ ground_line / (ground_line @ ground_line)
    distance = np.linalg.norm(eye[[0, 2]] + ground_line * fraction - position)
    return 0 < fraction < .93 and distance < .42 and (eye + line * fraction)[1] < 1.9


def check_key_footballer(scene):
    """The key footballer must be visible in all shots that show him."""
    if scene.key not in scene.footballers:
        return
    for shot in scene.shots:
        if shot["subject"] != scene.key:
            continue
        for time in np.linspace(shot["start"], shot["end"] - .05, 5):
            if not is_visible(scene, time, target_position(scene, scene.key, time)):
                scene.report(shot["line"], f"{scene.key} is the key footballer, but not visible at {time:.1f}")
                break


def line_of(scene, names, time):
    """Returns the line of the latest action of these footballers."""
    return max((action.line for name in names for action in scene.footballers[name].actions if action.time <= time + .5), default=1)


def check_collisions(scene):
    for time in np.arange(0, scene.end, .1):
        positions = {name: footballer.placement(time)[0] for name, footballer in sorted(scene.footballers.items())}
        for a, b in itertools.combinations(positions, 2):
            distance = np.linalg.norm(positions[a] - positions[b])
            if distance < 1.2 and torso_distance(scene, a, b, time) < MIN_TORSO_DISTANCE:
                scene.report(line_of(scene, (a, b), time), f"the bodies of {a} and {b} merge at {time:.1f}")
            if distance >= .7:
                continue
            current_words = {action.word for name in (a, b) for action in scene.footballers[name].actions
                             if abs(action.time - time) < 1.2 or action.word in ("goal_hug", "wall") and action.time < time}
            if not current_words & CONTACT:
                scene.report(line_of(scene, (a, b), time), f"{a} and {b} collide at {time:.1f}")


def torso_distance(scene, a, b, time):
    """Returns the smallest distance between the spines of two footballers."""
    torso_a, torso_b = (scene.footballers[name].joints(time)[0][TORSO] for name in (a, b))
    return np.linalg.norm(torso_a[:, None] - torso_b, axis=2).min()


def check_turns(scene):
    """Footballers must not turn round abruptly."""
    for name, footballer in scene.footballers.items():
        for before, part in zip(footballer.parts, footballer.parts[1:]):
            yaw = before.arrival_yaw if isinstance(before, Run) else before.placement(part.start)[1]
            turn = abs(angle_difference(yaw, part.placement(part.start)[1]))
            if isinstance(part, PlayMotion) and 0 < part.start < scene.end and turn > 125:
                scene.report(line_of(scene, (name,), part.start), f"{name} turns abruptly by {turn:.0f} degrees at {part.start:.1f}")


def check_speeds(scene):
    """Nobody can run faster than a sprinter, not even an additional footballer who hurries towards the goal."""
    for name, footballer in scene.footballers.items():
        for part in footballer.parts:
            if isinstance(part, Run) and part.start < scene.end and part.speed > MAX_SPEED + .5:
                scene.report(line_of(scene, (name,), part.start), f"{name} runs at {part.speed:.0f} m/s at {max(part.start, 0):.1f}")


def check_steps(scene):
    """No more than three footballers who run in the same direction can be in step."""
    for time in np.arange(0, scene.end, .2):
        strides = []
        for name, footballer in scene.footballers.items():
            (x, z), yaw = footballer.placement(time)
            part = footballer.parts[footballer.part_index(time)]
            if isinstance(part, Run) and part.start <= time < part.end and is_visible(scene, time, np.array([x, 1, z])):
                strides.append((name, part.motion, part.stride_phase(time), yaw))

        for _, motion, phase, yaw in strides:
            in_step = [name for name, other_motion, other_phase, other_yaw in strides
                       if other_motion is motion and abs((other_phase - phase + .5) % 1 - .5) < .06
                       and abs(angle_difference(other_yaw, yaw)) < 15]
            if len(in_step) > 3:
                scene.report(line_of(scene, in_step, time), f"{', '.join(sorted(in_step))} run in step at {time:.1f}")


def check_feet(scene):
    """Feet must not slide on the ground. Small steps of waiting footballers and feet far from the camera are ignored."""
    for name, footballer in scene.footballers.items():
        before, slide_distance = None, np.zeros(2)  # the distance that each foot has slid since it touched the ground
        for time in np.arange(0, scene.end, 1 / 30):
            feet = footballer.joints(time)[0][TOES]
            if before is not None:
                steps = np.linalg.norm((feet - before)[:, [0, 2]], axis=1)
                is_on_ground = np.maximum(feet, before)[:, 1] < .055
                slide_distance = np.where(is_on_ground, slide_distance + np.where(steps > .8 / 30, steps, 0), 0)
            before = feet

            eye = camera_view(scene, time)[0]
            is_near = np.linalg.norm((feet[0] - eye)[[0, 2]]) < 9
            if slide_distance.max() > LONGEST_SLIDE and is_near and is_visible(scene, time, feet[0]):
                scene.report(line_of(scene, (name,), time), f"{name}'s foot slides {slide_distance.max():.1f} m at {time:.1f}")
                break


def check_panels(scene):
    """In a duel, panels cover both lower corners of the screen. The ball must be visible between or above them at shots and
    saves."""
    if not scene.is_duel:
        return
    for action in scene.touches:
        if (action.word in SHOTS or action.who == "DK") and 0 < action.time < scene.end:
            time = action.time - .02
            across, up, _ = project(scene, time, scene.ball_position(time))
            if up < -.2 and not -.16 < across < .14:
                scene.report(action.line, f"the panels hide the ball when {action.who} meets it ({across:.2f} across, {up:.2f} up)")
