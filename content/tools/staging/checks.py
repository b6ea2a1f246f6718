"""Checks scenes for mistakes that viewers would notice, such as footballers who collide or hide the ball."""
import itertools

import numpy as np

from cameras import FIXED_CAMERAS, is_inside_boards, camera_view, project, target_position, is_visible
from dimensions import GOAL_HEIGHT, GOAL_WIDTH, HALF_LENGTH, HALF_WIDTH
from movement import BALL, JOINTS, SHOTS, PlayMotion, Run, angle_difference

TOES = [JOINTS.index("toes_r"), JOINTS.index("toes_l")]
LONGEST_SLIDE, LONGEST_JUMP = 1.1, 0.3
CONTACT = {"goal_hug", "jostle", "handshake", "slide_tackle", "tackle", "fouled", "jump", "header", "wall"}


def check(scene):
    check_cast(scene)
    check_ball(scene)
    check_flight(scene)
    check_goal(scene)
    check_positions(scene)
    check_visibility(scene)
    check_camera_side(scene)
    check_bodies(scene)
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
    for action, next_touch in zip(scene.touches, scene.touches[1:]):
        duration = next_touch.time - action.time
        if duration < .02:
            scene.report(next_touch.line, "two touches at once")
            continue
        if action.who == next_touch.who and not action.releases:
            continue
        if action.who != "ball" and not action.releases and next_touch.who != "ball" and next_touch.word not in ("tackle", "slide_tackle"):
            scene.report(next_touch.line, f"{next_touch.who} gets the ball, but {action.who} hasn't played it")
            continue
        if not action.releases and action.who != "ball" and next_touch.who != "ball":
            gap = np.linalg.norm(scene.carried_ball_position(action.who, next_touch.time) - scene.touch_position(next_touch, next_touch.time))
            if gap > .9:
                scene.report(next_touch.line, f"{next_touch.who} reaches for the ball {gap:.1f} m from where {action.who} has it")
            continue
        a, b = scene.touch_position(action, action.time), scene.touch_position(next_touch, next_touch.time)
        speed = np.linalg.norm(b - a) / duration
        if speed > 34:
            scene.report(next_touch.line, f"the ball is too fast: {speed:.0f} m/s")
        if speed < 3 and action.who != "ball" and b[1] < .5 and np.linalg.norm(b - a) > 1.5:
            scene.report(next_touch.line, f"the ball is too slow: {speed:.1f} m/s")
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
    times = np.arange(0, scene.end if scene.touches else 0, 1 / 30)
    path = np.array([scene.ball_position(time) for time in times])
    steps = np.linalg.norm(np.diff(path, axis=0), axis=1) if len(path) else []
    for time, before, step, after in zip(times[1:], steps, steps[1:], steps[2:]):
        if step > 2 * max(before, after) + LONGEST_JUMP:
            line = max((m.line for m in scene.touches if m.time <= time + .1), default=1)
            scene.report(line, f"the ball jumps by {step:.1f} m at {time:.1f}")


def check_goal(scene):
    """A scene must contain 'show goal' if and only if the ball crosses the goal line between the posts."""
    shows_goal = any(word == "show" and rest[0] == "goal" for _, _, word, rest in scene.cues)
    times = np.arange(0, scene.end, 1 / 60) if scene.touches else []
    path = [scene.ball_position(time) for time in times]
    crossings = [(time, b) for time, a, b in zip(times[1:], path, path[1:]) if a[2] <= HALF_LENGTH < b[2]]
    entered = [time for time, (x, height, _) in crossings if abs(x) < GOAL_WIDTH / 2 and height < GOAL_HEIGHT]
    if bool(entered) != shows_goal:
        time = (entered or [scene.end])[0]
        line = max((m.line for m in scene.touches if m.time <= time), default=1)
        scene.report(line, f"the ball enters the goal at {time:.1f}, but there is no 'show goal'"
                     if entered else "there is a 'show goal', but the ball doesn't enter the goal")


def check_positions(scene):
    for action in scene.actions:
        if action.position is not None and scene.anywhere and (np.abs(action.position) > [HALF_WIDTH, HALF_LENGTH]).any():
            scene.report(action.line, f"{action.who} is off the pitch")
    for shot in scene.shots:
        if shot["name"] != "from" and not all(is_inside_boards(eye) for eye in shot["eyes"]):
            scene.report(shot["line"], "the camera is behind the advertising boards")
        if shot["name"] not in ("from", *FIXED_CAMERAS) and any(abs(eye[0]) < 3.8 and eye[2] > HALF_LENGTH - .3 for eye in shot["eyes"]):
            scene.report(shot["line"], "the camera is inside the goal")


def check_camera_side(scene):
    """While the ball is in play, all cameras must be on the same side of the line between the goals. Otherwise viewers lose track
    of the direction of play."""
    sides = []
    for shot in scene.shots if scene.touches else ():
        eye, look, _ = camera_view(scene, (shot["start"] + shot["end"]) / 2)
        side = (eye - look)[0] / np.linalg.norm((eye - look)[[0, 2]])
        if sides and side * sides[-1] < 0 and min(abs(side), abs(sides[-1])) > .4:
            scene.report(shot["line"], "the camera jumps to the other side of play")
        sides.append(side)


def check_visibility(scene):
    named = {m.who for m in scene.actions if m.who != "ball"}
    for action in scene.actions:
        if action.touches and action.who != "ball" and .05 < action.time < scene.end and (not action.motion or action.motion.touch
                                                                                          or action.who == scene.key):
            position, _ = scene.footballers[action.who].placement(action.time)
            for height, what in ((.15, "feet"), (1.7, "head")):
                if not is_visible(scene, action.time, np.array([position[0], height, position[1]])):
                    scene.report(action.line, f"{action.who}'s {what} are not visible when he touches the ball".replace("head are", "head is"))
                    break
    fills_frame = any(rest[0] == "player" for _, _, _, rest in scene.cues)  # in scenes that present a footballer, he can fill the frame
    for time in np.arange(0, 0 if fills_frame else scene.end, .1):
        eye, _, shot = camera_view(scene, time)
        subject = shot["subject"] if shot["subject"] in scene.footballers else None
        target = target_position(scene, subject, time) if subject else None
        for name in sorted((named | {"DK", "AK"} & set(scene.footballers)) - {subject}):
            position = scene.footballers[name].placement(time)[0]
            line = max((m.line for m in scene.footballers[name].actions if m.time <= time + .8), default=shot["line"])
            body = np.array([position[0], 1.0, position[1]])
            near = np.linalg.norm(position - eye[[0, 2]])
            far = np.linalg.norm((target - eye)[[0, 2]]) if target is not None else 0
            if (near < 2.3 or near < .68 * far) and near < 5 and is_visible(scene, time, body):
                scene.report(line, f"{name} is too close to the camera at {time:.1f}")
            elif target is not None:
                v = (target - eye)[[0, 2]]
                fraction = (position - eye[[0, 2]]) @ v / (v @ v)
                if 0 < fraction < .93 and np.linalg.norm(eye[[0, 2]] + v * fraction - position) < .42 and (eye + (target - eye) * fraction)[1] < 1.9:
                    if target_position(scene, name, time)[1] > .8:
                        scene.report(line, f"{name} hides {subject} at {time:.1f}")
    if scene.key in scene.footballers:
        for shot in scene.shots:
            if shot["subject"] == scene.key:
                for time in np.linspace(shot["start"], shot["end"] - .05, 5):
                    if not is_visible(scene, time, target_position(scene, scene.key, time)):
                        scene.report(shot["line"], f"{scene.key} is the key footballer, but not visible at {time:.1f}")
                        break


def line_of(scene, names, time):
    return max((m.line for name in names for m in scene.footballers[name].actions if m.time <= time + .5), default=1)


def check_bodies(scene):
    """Footballers must not collide or turn round abruptly."""
    for time in np.arange(0, scene.end, .1):
        positions = {name: footballer.placement(time)[0] for name, footballer in sorted(scene.footballers.items())}
        for a, b in itertools.combinations(positions, 2):
            if np.linalg.norm(positions[a] - positions[b]) < .7:
                words = {m.word for n in (a, b) for m in scene.footballers[n].actions
                         if abs(m.time - time) < 1.2 or m.word in ("goal_hug", "wall") and m.time < time}
                if not words & CONTACT:
                    scene.report(line_of(scene, (a, b), time), f"{a} and {b} collide at {time:.1f}")
    for name, footballer in scene.footballers.items():
        for before, part in zip(footballer.parts, footballer.parts[1:]):
            yaw = before.arrival_yaw if isinstance(before, Run) else before.placement(part.start)[1]
            turn = abs(angle_difference(yaw, part.placement(part.start)[1]))
            if isinstance(part, PlayMotion) and 0 < part.start < scene.end and turn > 125:
                scene.report(line_of(scene, (name,), part.start), f"{name} turns abruptly by {turn:.0f} degrees at {part.start:.1f}")


def check_steps(scene):
    """No more than three footballers who run in the same direction can be in step."""
    for time in np.arange(0, scene.end, .2):
        strides = []
        for name, footballer in scene.footballers.items():
            position, yaw = footballer.placement(time)
            part = footballer.parts[footballer.part_index(time)]
            if isinstance(part, Run) and part.start <= time < part.end and is_visible(scene, time, np.array([position[0], 1, position[1]])):
                strides.append((name, part.motion, part.stride_phase(time), yaw))
        for _, motion, phase, yaw in strides:
            same = [name for name, m, s, y in strides if m is motion and abs((s - phase + .5) % 1 - .5) < .06 and abs(angle_difference(y, yaw)) < 15]
            if len(same) > 3:
                scene.report(line_of(scene, same, time), f"{', '.join(sorted(same))} run in step at {time:.1f}")


def check_feet(scene):
    """Feet must not slide on the ground. Small steps of waiting footballers and feet far from the camera are ignored."""
    for name, footballer in scene.footballers.items():
        before, slide_distance = None, np.zeros(2)
        for time in np.arange(0, scene.end, 1 / 30):
            feet = footballer.joints(time)[0][TOES]
            if before is not None:
                steps = np.linalg.norm((feet - before)[:, [0, 2]], axis=1)
                stands = np.maximum(feet, before)[:, 1] < .055
                slide_distance = np.where(stands, slide_distance + np.where(steps > .8 / 30, steps, 0), 0)
            before, eye = feet, camera_view(scene, time)[0]
            if slide_distance.max() > LONGEST_SLIDE and np.linalg.norm((feet[0] - eye)[[0, 2]]) < 9 and is_visible(scene, time, feet[0]):
                scene.report(line_of(scene, (name,), time), f"{name}'s foot slides {slide_distance.max():.1f} m at {time:.1f}")
                break


def check_panels(scene):
    """In a duel, panels cover both lower corners of the screen. The ball must be visible between or above them at shots and
    saves."""
    for action in scene.touches if scene.is_duel else ():
        if (action.word in SHOTS or action.who == "DK") and 0 < action.time < scene.end:
            across, up, _ = project(scene, action.time - .02, scene.ball_position(action.time - .02))
            if up < -.2 and not -.16 < across < .14:
                scene.report(action.line, f"the panels hide the ball when {action.who} meets it ({across:.2f} across, {up:.2f} up)")
