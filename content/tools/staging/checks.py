"""Reports scenes that can't be played or would be hard to follow."""
import itertools

import numpy as np

from cameras import FIXED_CAMERAS, before_boards, camera, in_picture, place_of, sees
from kit import GOAL_HEIGHT, GOAL_WIDTH, HALF_LENGTH, HALF_WIDTH
from moving import BALL, JOINTS, SHOTS, Act, Go, difference

TOES = [JOINTS.index("toes_r"), JOINTS.index("toes_l")]
LONGEST_SLIDE, LONGEST_JUMP = 1.1, 0.3
CONTACT = {"goal_hug", "jostle", "handshake", "slide_tackle", "tackle", "fouled", "jump", "header", "wall"}


def check(scene):
    check_cast(scene)
    check_ball(scene)
    check_flight(scene)
    check_goal(scene)
    check_places(scene)
    check_men(scene)
    check_line(scene)
    check_bodies(scene)
    check_steps(scene)
    check_panels(scene)
    if scene.cell == scene.cells[0]:  # the movements are the same in all cells
        check_feet(scene)


def check_cast(scene):
    """The client assigns footballers to the roles in order, so numbers must not have gaps."""
    for side in "AD":
        places = {int(mark.who[1:]) for mark in scene.marks if mark.who[0] == side and mark.who != side + "K"}
        gaps = set(range(1, max(places, default=0))) - places
        if gaps:
            line = min(mark.line for mark in scene.marks if mark.who == f"{side}{max(places)}")
            scene.report(line, f"{side}{max(places)} is used, but not {side}{min(gaps)}")


def check_ball(scene):
    for mark, follows in zip(scene.touches, scene.touches[1:]):
        whole = follows.time - mark.time
        if whole < .02:
            scene.report(follows.line, "two touches at once")
            continue
        if mark.who == follows.who and not mark.releases:
            continue
        if mark.who != "ball" and not mark.releases and follows.who != "ball" and follows.word not in ("tackle", "slide_tackle"):
            scene.report(follows.line, f"{follows.who} gets the ball, but {mark.who} hasn't played it")
            continue
        if not mark.releases and mark.who != "ball" and follows.who != "ball":
            gap = np.linalg.norm(scene.carried(mark.who, follows.time) - scene.touch_place(follows, follows.time))
            if gap > .9:
                scene.report(follows.line, f"{follows.who} reaches for the ball {gap:.1f} m from where {mark.who} has it")
            continue
        a, b = scene.touch_place(mark, mark.time), scene.touch_place(follows, follows.time)
        speed = np.linalg.norm(b - a) / whole
        if speed > 34:
            scene.report(follows.line, f"the ball is too fast: {speed:.0f} m/s")
        if speed < 3 and mark.who != "ball" and b[1] < .5 and np.linalg.norm(b - a) > 1.5:
            scene.report(follows.line, f"the ball is too slow: {speed:.1f} m/s")
    for mark in scene.touches:
        if mark.who == "ball" or mark.place is None or not mark.motion or not mark.motion.touch:
            continue
        man = scene.men[mark.who]
        part = man.parts[man.part(mark.time)]
        if part.motion is mark.motion:
            gap = np.linalg.norm(man.joints(mark.time)[0][BALL][[0, 2]] - mark.place)
            if gap > .35:
                scene.report(mark.line, f"ball and {mark.who} are {gap:.1f} m apart when he should touch it")


def check_flight(scene):
    """Between two frames, the ball must not move much further than in the frames before and after."""
    times = np.arange(0, scene.end if scene.touches else 0, 1 / 30)
    path = np.array([scene.ball_at(time) for time in times])
    steps = np.linalg.norm(np.diff(path, axis=0), axis=1) if len(path) else []
    for time, before, step, after in zip(times[1:], steps, steps[1:], steps[2:]):
        if step > 2 * max(before, after) + LONGEST_JUMP:
            line = max((m.line for m in scene.touches if m.time <= time + .1), default=1)
            scene.report(line, f"the ball jumps by {step:.1f} m at {time:.1f}")


def check_goal(scene):
    """A goal must be shown if and only if the ball crosses the line between the posts."""
    counts = any(word == "show" and rest[0] == "goal" for _, _, word, rest in scene.cues)
    times = np.arange(0, scene.end, 1 / 60) if scene.touches else []
    path = [scene.ball_at(time) for time in times]
    crossings = [(time, b) for time, a, b in zip(times[1:], path, path[1:]) if a[2] <= HALF_LENGTH < b[2]]
    entered = [time for time, (x, height, _) in crossings if abs(x) < GOAL_WIDTH / 2 and height < GOAL_HEIGHT]
    if bool(entered) != counts:
        time = (entered or [scene.end])[0]
        line = max((m.line for m in scene.touches if m.time <= time), default=1)
        scene.report(line, f"the ball enters the goal at {time:.1f}, but there is no 'show goal'" if entered else "there is a 'show goal', but the ball doesn't enter the goal")


def check_places(scene):
    for mark in scene.marks:
        if mark.place is not None and scene.anywhere and (np.abs(mark.place) > [HALF_WIDTH, HALF_LENGTH]).any():
            scene.report(mark.line, f"{mark.who} is off the pitch")
    for shot in scene.shots:
        if shot["name"] != "from" and not all(before_boards(eye) for eye in shot["eyes"]):
            scene.report(shot["line"], "the camera is behind the advertising boards")
        if shot["name"] not in ("from", *FIXED_CAMERAS) and any(abs(eye[0]) < 3.8 and eye[2] > HALF_LENGTH - .3 for eye in shot["eyes"]):
            scene.report(shot["line"], "the camera is inside the goal")


def check_line(scene):
    """While the ball is in play, all cameras must stay on the same side of the line between the goals. Otherwise the direction of play
    gets confusing."""
    sides = []
    for shot in scene.shots if scene.touches else ():
        eye, look, _ = camera(scene, (shot["start"] + shot["end"]) / 2)
        side = (eye - look)[0] / np.linalg.norm((eye - look)[[0, 2]])
        if sides and side * sides[-1] < 0 and min(abs(side), abs(sides[-1])) > .4:
            scene.report(shot["line"], "the camera jumps to the other side of play")
        sides.append(side)


def check_men(scene):
    named = {m.who for m in scene.marks if m.who != "ball"}
    for mark in scene.marks:
        if mark.touches and mark.who != "ball" and .05 < mark.time < scene.end and (not mark.motion or mark.motion.touch or mark.who == scene.key):
            place, _ = scene.men[mark.who].where(mark.time)
            for height, what in ((.15, "feet"), (1.7, "head")):
                if not sees(scene, mark.time, np.array([place[0], height, place[1]])):
                    scene.report(mark.line, f"{mark.who}'s {what} are not visible when he touches the ball".replace("head are", "head is"))
                    break
    presents = any(rest[0] == "player" for _, _, _, rest in scene.cues)  # this footballer is meant to fill the frame
    for time in np.arange(0, 0 if presents else scene.end, .1):
        eye, _, shot = camera(scene, time)
        shown = shot["subject"] if shot["subject"] in scene.men else None
        target = place_of(scene, shown, time) if shown else None
        for name in sorted((named | {"DK", "AK"} & set(scene.men)) - {shown}):
            place = scene.men[name].where(time)[0]
            line = max((m.line for m in scene.men[name].marks if m.time <= time + .8), default=shot["line"])
            body = np.array([place[0], 1.0, place[1]])
            near = np.linalg.norm(place - eye[[0, 2]])
            far = np.linalg.norm((target - eye)[[0, 2]]) if target is not None else 0
            if (near < 2.3 or near < .68 * far) and near < 5 and sees(scene, time, body):
                scene.report(line, f"{name} is too close to the camera at {time:.1f}")
            elif target is not None:
                v = (target - eye)[[0, 2]]
                share = (place - eye[[0, 2]]) @ v / (v @ v)
                if 0 < share < .93 and np.linalg.norm(eye[[0, 2]] + v * share - place) < .42 and (eye + (target - eye) * share)[1] < 1.9:
                    if place_of(scene, name, time)[1] > .8:
                        scene.report(line, f"{name} hides {shown} at {time:.1f}")
    if scene.key in scene.men:
        for shot in scene.shots:
            if shot["subject"] == scene.key:
                for time in np.linspace(shot["start"], shot["end"] - .05, 5):
                    if not sees(scene, time, place_of(scene, scene.key, time)):
                        scene.report(shot["line"], f"{scene.key} is the key footballer, but not visible at {time:.1f}")
                        break


def line_of(scene, names, time):
    return max((m.line for name in names for m in scene.men[name].marks if m.time <= time + .5), default=1)


def check_bodies(scene):
    """Footballers must not overlap or turn round abruptly."""
    for time in np.arange(0, scene.end, .1):
        places = {name: man.where(time)[0] for name, man in sorted(scene.men.items())}
        for a, b in itertools.combinations(places, 2):
            if np.linalg.norm(places[a] - places[b]) < .7:
                words = {m.word for n in (a, b) for m in scene.men[n].marks if abs(m.time - time) < 1.2 or m.word in ("goal_hug", "wall") and m.time < time}
                if not words & CONTACT:
                    scene.report(line_of(scene, (a, b), time), f"{a} and {b} collide at {time:.1f}")
    for name, man in scene.men.items():
        for before, part in zip(man.parts, man.parts[1:]):
            yaw = before.comes if isinstance(before, Go) else before.where(part.start)[1]
            turn = abs(difference(yaw, part.where(part.start)[1]))
            if isinstance(part, Act) and 0 < part.start < scene.end and turn > 125:
                scene.report(line_of(scene, (name,), part.start), f"{name} turns abruptly by {turn:.0f} degrees at {part.start:.1f}")


def check_steps(scene):
    """Footballers who run in the same direction must not be in step."""
    for time in np.arange(0, scene.end, .2):
        strides = []
        for name, man in scene.men.items():
            place, yaw = man.where(time)
            part = man.parts[man.part(time)]
            if isinstance(part, Go) and part.start <= time < part.end and sees(scene, time, np.array([place[0], 1, place[1]])):
                strides.append((name, part.motion, part.share_of_stride(time), yaw))
        for _, motion, share, yaw in strides:
            same = [name for name, m, s, y in strides if m is motion and abs((s - share + .5) % 1 - .5) < .06 and abs(difference(y, yaw)) < 15]
            if len(same) > 3:
                scene.report(line_of(scene, same, time), f"{', '.join(sorted(same))} run in step at {time:.1f}")


def check_feet(scene):
    """Feet must not slide on the ground. Small steps while waiting and feet too far away to be noticed are ignored."""
    for name, man in scene.men.items():
        before, slid = None, np.zeros(2)
        for time in np.arange(0, scene.end, 1 / 30):
            feet = man.joints(time)[0][TOES]
            if before is not None:
                steps = np.linalg.norm((feet - before)[:, [0, 2]], axis=1)
                stands = np.maximum(feet, before)[:, 1] < .055
                slid = np.where(stands, slid + np.where(steps > .8 / 30, steps, 0), 0)
            before, eye = feet, camera(scene, time)[0]
            if slid.max() > LONGEST_SLIDE and np.linalg.norm((feet[0] - eye)[[0, 2]]) < 9 and sees(scene, time, feet[0]):
                scene.report(line_of(scene, (name,), time), f"{name}'s foot slides {slid.max():.1f} m at {time:.1f}")
                break


def check_panels(scene):
    """In a duel, panels cover both lower corners of the screen. Shots and saves must be visible between or above them."""
    for mark in scene.touches if scene.is_duel else ():
        if (mark.word in SHOTS or mark.who == "DK") and 0 < mark.time < scene.end:
            across, up, _ = in_picture(scene, mark.time - .02, scene.ball_at(mark.time - .02))
            if up < -.2 and not -.16 < across < .14:
                scene.report(mark.line, f"the panels hide the ball when {mark.who} meets it ({across:.2f} across, {up:.2f} up)")
