"""Adds the footballers that a scene doesn't list individually."""
import random
from typing import NamedTuple

import numpy as np

from cameras import camera_view
from dimensions import HALF_LENGTH, HALF_WIDTH
from movement import MOTIONS, SHOTS, PlayMotion, Run, Footballer, Wait, angle_difference, heading, rotated
from set_pieces import find_set_piece, is_allowed, is_penalty

GOAL = np.array([0, HALF_LENGTH])
TOP_SPEED = 5.6
MIN_DISTANCE = 1.0  # minimum distance between two footballers, from centre to centre
REACTIONS = {("goal", "A"): ("goal_jump", "goal_fist", "goal_roar", "clap"),
             ("goal", "D"): ("lose_hands_on_head", "idle_hands_on_hips", "lose_knees"),
             ("close", "A"): ("lose_hands_on_head", "complain"), ("close", "D"): ("clap", "goal_fist"),
             ("foul", "A"): ("complain", "referee_point"), ("foul", "D"): ("idle_hands_on_hips", "complain")}


def add_additional_footballers(scene):
    """Adds attackers who make runs in view of the camera, and defenders who mark them. All of them react to events such as
    goals."""
    if any(scene.others):
        AdditionalFootballers(scene).add()


class View(NamedTuple):
    """What the camera sees on the ground at a certain time."""
    eye: np.ndarray
    right: np.ndarray
    ahead: np.ndarray
    tan_half_fov: float  # tangent of half the horizontal field of view
    important_points: list  # footballers and the ball, which nobody may hide, as returned by locate()

    def locate(self, position):
        """Returns how far a position is to the right of the camera, and how far in front of it."""
        return (position - self.eye) @ self.right, (position - self.eye) @ self.ahead


class AdditionalFootballers:
    def __init__(self, scene):
        self.scene, self.rng = scene, random.Random(scene.name)
        self.times = np.linspace(0, scene.end, 1 + max(12, round(scene.end / .25)))
        balls = [scene.ball_position(t) for t in self.times]
        self.ball_path = np.array([[*scene.origin] if ball is None else ball[[0, 2]] for ball in balls])
        self.paths = {name: self.path(footballer) for name, footballer in scene.footballers.items()}
        self.views = [self.view(t) for t in self.times]
        self.visible_counts = np.ones(len(self.times))
        self.event_time, self.event_kind = self.find_event()
        self.has_reactions = self.event_time is not None and self.event_time < scene.end - .9
        self.end_time = self.event_time + .4 if self.has_reactions else scene.end + .02  # of the movements before the event
        self.set_piece = find_set_piece(scene)

    def path(self, footballer):
        return np.array([footballer.placement(t)[0] for t in self.times])

    def keeps_distance(self, footballer):
        """Returns True if the footballer never comes too close to another one."""
        others = [other for name, other in self.scene.footballers.items() if name != footballer.name]
        return all(np.linalg.norm(footballer.placement(time)[0] - other.placement(time)[0]) > MIN_DISTANCE
                   for time in np.arange(0, self.scene.end, .1) for other in others)

    def view(self, time):
        scene = self.scene
        eye, look, shot = camera_view(scene, time)
        ahead = (look - eye)[[0, 2]] / max(np.linalg.norm((look - eye)[[0, 2]]), 1e-6)
        right = np.array([ahead[1], -ahead[0]])
        view = View(eye[[0, 2]], right, ahead, np.tan(np.radians(shot["lens"]) / 2) * 16 / 9, [])

        second = shot["second"] if isinstance(shot["second"], str) else None
        important = {shot["subject"], scene.key, second} & set(scene.footballers)
        view.important_points.extend(view.locate(scene.footballers[name].placement(time)[0]) for name in important)
        ball = scene.ball_position(time)
        if ball is not None:
            view.important_points.append(view.locate(ball[[0, 2]]))
        return view

    def find_event(self):
        """Returns the time and the kind of the event that the additional footballers react to, or None."""
        for cue in self.scene.cues:
            if cue.kind == "show" and cue.name in ("goal", "foul"):
                return cue.time, cue.name
        for before, action in zip([None, *self.scene.touches], self.scene.touches):
            if action.who[0] == "D" and before and before.word in SHOTS:  # a defender blocks the shot or clears the ball off the line
                return action.time, "close"
            if action.who == "DK" or action.who == "ball" and action.position[1] > HALF_LENGTH - .5 and action.time > .5:
                return action.time, "close"
        return None, None

    def rate(self, path, partner=None, min_distance=2.4):
        """Rates how well a footballer on this path fills empty parts of the frame. Returns -1 if he would collide with others or
        hide something important."""
        leaves_pitch = np.abs(path[:, 0]).max() > HALF_WIDTH - .5 or np.abs(path[:, 1]).max() > HALF_LENGTH - 2
        if leaves_pitch or (self.scene.touches and closest_distance(path, self.ball_path) < 2.4):
            return -1
        for name, other in self.paths.items():
            if closest_distance(path, other) < (1.0 if name == partner else min_distance):
                return -1

        rating = 0
        for position, view, visible_count in zip(path, self.views, self.visible_counts):
            side, distance = view.locate(position)
            is_outside_frame = distance < -.5 or abs(side) > distance * view.tan_half_fov + 1.2
            if is_outside_frame and np.hypot(side, distance) > 2:
                continue
            if distance < 5.5 or hides_important_point(view, side, distance):
                return -1
            if abs(side) < distance * view.tan_half_fov * .92:
                rating += min(1, 12 / distance) / visible_count
        return rating

    def follows_rules(self, footballer):
        """Returns False if the footballer would be at a forbidden position before a set piece is taken."""
        kick = self.set_piece
        return kick is None or all(is_allowed(kick, footballer.name, position)
                                   for time, position in zip(self.times, self.path(footballer)) if time <= kick.time)

    def varied_movement(self, side, a, b, variation):
        """Returns a movement from a to b with random timing, speed and curvature, so that footballers don't move alike.
        `variation` is a factor for the randomness."""
        rng = self.rng
        start_time = max(0, rng.uniform(-.6, .9) * variation)
        end_time = max(self.end_time + rng.uniform(-.7, .4) * variation, start_time + .3)
        change = rotated(rng.uniform(-20, 20) * variation, b - a) * (end_time - start_time) / self.end_time
        b = a + change * rng.uniform(1 - .3 * variation, 1 + .1 * variation)

        ball = self.ball_path[0]
        yaw, distance = heading(ball - a), np.linalg.norm(b - a)
        speed = distance / max(end_time - start_time, .1)
        is_near = np.linalg.norm(a - ball) < 16
        wait = Wait(0, MOTIONS["idle_ready" if is_near else "idle_look"], a, yaw, self.scene.approximate_ball_position)
        if distance < 1.2 or speed < 1.1:  # stands, because the movement is too slow even for a jog
            return [wait]

        direction, curvature = heading(b - a), rng.uniform(-40, 40) * variation
        turns_round = abs(angle_difference(yaw, direction)) > 110
        if side == "D" and speed < 3.2 and turns_round:  # runs backwards and faces the ball
            run = Run(start_time, end_time, a, direction + 180, b, direction + 180, backwards=True)
        else:
            if turns_round:
                start_time = 0  # already runs when the scene begins, so he doesn't have to turn round
            first_yaw = yaw if start_time else direction + curvature
            run = Run(start_time, end_time, a, first_yaw, b, direction - curvature, keeps_running=(True, True))
            if side == "A" and run.motion.name == "run" and a[1] > ball[1] - 3 and rng.random() < .4:
                run.motion = MOTIONS["run_call"]
        return [wait, run] if start_time else [run]

    def avoid_same_stride(self, run):
        """Chooses the phase of the stride that differs most from those of other footballers with the same gait."""
        differences = []
        for time in np.linspace(run.start, run.end, 5)[1:-1]:
            parts = [footballer.parts[footballer.part_index(time)] for footballer in self.scene.footballers.values()]
            differences += [run.stride_phase(time) - part.stride_phase(time)
                            for part in parts if isinstance(part, Run) and part.motion is run.motion]
        if not differences:
            return

        def smallest_difference(shift):
            return np.abs((np.array(differences) + shift + .5) % 1 - .5).min()

        run.phase += max(np.arange(0, 1, .1), key=smallest_difference)

    def next_name(self, side):
        numbers = [int(name[1:]) for name in self.scene.footballers if name[0] == side and name[1:].isdigit()]
        return f"{side}{1 + max(numbers, default=0)}"

    def make_candidate(self, side, a, b, variation=1):
        footballer = Footballer(self.next_name(side))
        footballer.parts = self.varied_movement(side, a, b, variation)
        return footballer

    def add_best(self, choices):
        """Adds the candidate with the best rating. `choices` are tuples of the rating, a second criterion and the footballer.
        Returns False if all candidates have negative ratings."""
        rating, _, footballer = max(choices, key=lambda choice: choice[:2], default=(-1, 0, None))
        if rating < 0:
            return False
        self.add_footballer(footballer)
        return True

    def add_footballer(self, footballer):
        """Adds a footballer to the scene, together with his reaction to the event."""
        for part in footballer.parts:
            if isinstance(part, Run):
                self.avoid_same_stride(part)

        last, reaction_time = footballer.parts[-1], self.end_time + self.rng.uniform(0, .4)
        if isinstance(last, Run):
            if self.has_reactions and last.end > self.end_time - .2:
                reaction_time = last.end
            elif last.end < self.scene.end:
                footballer.parts.append(self.make_wait("idle_ready", last.end, *last.placement(last.end)))
        if self.has_reactions:
            self.add_reaction(footballer, reaction_time, *footballer.parts[-1].placement(reaction_time))

        self.register(footballer)
        for i, (position, view) in enumerate(zip(self.paths[footballer.name], self.views)):
            side, distance = view.locate(position)
            if abs(side) < distance * view.tan_half_fov:
                self.visible_counts[i] += 1

    def register(self, footballer):
        self.scene.footballers[footballer.name] = footballer
        self.paths[footballer.name] = self.path(footballer)

    def make_wait(self, motion, time, position, yaw):
        return Wait(time, MOTIONS[motion], position, yaw, self.scene.approximate_ball_position)

    def add_reaction(self, footballer, time, position, yaw):
        """Adds the reaction to the event. `time`, `position` and `yaw` are those at the end of the previous movement."""
        key_footballer, side = self.scene.footballers.get(self.scene.key), footballer.name[0]
        if self.event_kind == "goal" and side == "A" and key_footballer:
            time, position, yaw = self.run_to_scorer(footballer, time, position, yaw)
        elif key_footballer:
            yaw += np.clip(angle_difference(yaw, heading(self.ball_path[-1] - position)) * .6, -80, 80)

        reactions = REACTIONS[self.event_kind, side]
        for reaction in self.rng.sample(reactions, len(reactions)):
            part = PlayMotion(time, MOTIONS[reaction], position, yaw)
            parts = [part]
            if not part.motion.loop and not part.motion.ends_lying:
                stop = time + part.motion.length
                parts.append(self.make_wait("idle", stop, *part.placement(stop)))
            footballer.parts += parts
            if self.keeps_distance(footballer):
                return
            del footballer.parts[-len(parts):]
        footballer.parts.append(self.make_wait("idle", time, position, yaw))

    def run_to_scorer(self, footballer, time, position, yaw):
        """Adds a run to the scorer of a goal, if the way is free. Returns the time, position and yaw at its end."""
        scorer = self.scene.footballers[self.scene.key].placement(self.scene.end)[0]
        away_direction = (position - scorer) / max(np.linalg.norm(position - scorer), 1e-6)
        target = scorer + away_direction * self.rng.uniform(2.2, 3.2)
        speed = self.rng.uniform(4.4, 6)

        distance = np.linalg.norm(target - position)
        is_close = distance <= 2.5 or np.linalg.norm(position - scorer) <= 3.2
        if is_close or abs(angle_difference(yaw, heading(target - position))) >= 110:
            return time, position, yaw

        end_time = min(time + distance / speed, self.scene.end + .3)
        target = position + (target - position) * (end_time - time) * speed / distance
        run = Run(time, end_time, position, yaw, target, heading(target - position))
        if self.rng.random() < .5:
            run.motion = MOTIONS["run_call"]
        self.avoid_same_stride(run)
        footballer.parts.append(run)
        if self.is_unobstructed(run) and self.keeps_distance(footballer):
            return end_time, target, heading(scorer - target)
        footballer.parts.pop()
        return time, position, yaw

    def is_unobstructed(self, run):
        """Returns False if the footballer comes too close to the camera during a run, or hides something important."""
        for time, view in zip(self.times, self.views):
            if time < run.start:
                continue
            side, distance = view.locate(run.placement(time)[0])
            if 0 < distance < 5 and abs(side) < distance * view.tan_half_fov + 1:
                return False
            for point_side, point_distance in view.important_points:
                is_in_front = 0 < distance < point_distance + .5
                if is_in_front and abs(side / distance - point_side / point_distance) < .5 / distance + .4 / point_distance:
                    return False
        return True

    def gather_around_scorer(self, missing_count):
        """Adds teammates who run after the scorer and celebrate in a half circle around him, which is open towards the camera."""
        key_footballer, end = self.scene.footballers[self.scene.key], self.scene.end
        start, scorer = key_footballer.placement(0)[0], key_footballer.placement(end)[0]
        open_side = heading(self.views[-1].eye - scorer)
        for turn in (75, -80, 140, -135, 180, 110, -108):
            if missing_count <= 0:
                return
            footballer = self.find_celebrating_teammate(start, scorer, open_side + turn)
            if footballer is None:
                continue
            run = footballer.parts[0]
            if run.motion.name == "run" and self.rng.random() < .5:
                run.motion = MOTIONS["run_call"]
            self.avoid_same_stride(run)
            self.register(footballer)
            missing_count -= 1

    def find_celebrating_teammate(self, start, scorer, direction):
        """Returns a teammate who follows the scorer and celebrates in a certain direction from him. Returns None if no attempt
        succeeds."""
        rng, end = self.rng, self.scene.end
        for _ in range(60):
            target = scorer + rotated(direction + rng.uniform(-12, 12), (0, rng.uniform(1.5, 2.6)))
            a = start + rotated(heading(start - scorer) + rng.uniform(-75, 75), (0, rng.uniform(2.5, 12)))
            arrival = max(np.linalg.norm(target - a) / 6.2, min(rng.uniform(1.6, 3.2), end - .6))
            yaw = heading(scorer - target)
            run = Run(0, arrival, a, heading(target - a), target, yaw)
            cheer = PlayMotion(arrival, MOTIONS[rng.choice(("goal_jump", "goal_fist", "goal_roar", "clap", "goal_jump"))], target, yaw)

            footballer = Footballer(self.next_name("A"))
            footballer.parts = [run, cheer]
            stop = arrival + cheer.motion.length
            if not cheer.motion.loop and stop < end:
                footballer.parts.append(PlayMotion(stop, MOTIONS["clap"], *cheer.placement(stop)))
            if self.rate(self.path(footballer), min_distance=MIN_DISTANCE) > 0 and self.keeps_distance(footballer):
                return footballer
        return None

    def add(self):
        scene = self.scene
        missing_attackers, missing_defenders = scene.others
        key_footballer = scene.footballers.get(scene.key)
        celebrates = key_footballer and any(isinstance(part, PlayMotion) and part.motion.name.startswith("goal_")
                                            for part in key_footballer.parts)
        if celebrates and not scene.touches:
            self.gather_around_scorer(missing_attackers)
            return

        # The attackers move in the same direction as the ball, except at a corner, where they wait in front of the goal, and at
        # a penalty, where they wait outside the penalty area.
        ball = self.ball_path[0]
        is_corner = abs(ball[0]) > 20 and ball[1] > 33
        if is_corner:
            centre, displacement = np.array([0, 28.5]), np.zeros(2)
        elif self.set_piece and is_penalty(self.set_piece):
            centre, displacement = ball, np.zeros(2)
        else:
            centre, displacement = ball * [.8, 1], self.ball_path[-1] - ball
            displacement = displacement * [.4, .8] * min(1, TOP_SPEED * self.end_time / max(np.linalg.norm(displacement), 1e-6))
        self.add_attackers(missing_attackers, centre, displacement)
        missing_defenders -= self.mark_attackers(missing_defenders)
        self.add_defenders(missing_defenders, centre if is_corner else ball, displacement * .8)
        self.add_keepers()

    def add_attackers(self, count, centre, displacement):
        spots = [centre + [x, z] for x in range(-18, 19, 3) for z in range(-9, 16, 3)]
        for _ in range(count):
            choices = []
            for spot in spots:
                a = spot + [self.rng.uniform(-1, 1), self.rng.uniform(-1, 1)]
                footballer = self.make_candidate("A", a, a + displacement)
                path = self.path(footballer)
                is_offside = a[1] > 30 or path[-1][1] > 31.5
                is_near_teammate = any(name[0] == "A" and closest_distance(path, other) < 4 for name, other in self.paths.items())
                if not is_offside and not is_near_teammate and self.follows_rules(footballer):
                    choices.append((self.rate(path), -np.linalg.norm(a - self.ball_path[0]), footballer))
            if not self.add_best(choices):
                break

    def add_defenders(self, count, centre, displacement):
        """Adds defenders between the ball and the goal, or behind the ball."""
        ball = self.ball_path[0]
        to_goal = (GOAL - ball) / max(np.linalg.norm(GOAL - ball), 1)
        for _ in range(count):
            choices = []
            for distance in (5, 8, 12, -5, -8):
                for lane in (-9, -5, 0, 5, 9):
                    a = centre + to_goal * distance + [lane, 0]
                    footballer = self.make_candidate("D", a, a + displacement)
                    rating = self.rate(self.path(footballer)) if self.follows_rules(footballer) else -1
                    choices.append((rating, -abs(distance), footballer))
            if not self.add_best(choices):
                break

    def add_keepers(self):
        for keeper, end in (("DK", 1), ("AK", -1)):
            if keeper in self.scene.footballers:
                continue
            footballer, line = Footballer(keeper), GOAL * end
            to_ball = self.ball_path.mean(0) - line
            distance = np.linalg.norm(to_ball)
            position = line + to_ball / distance * np.clip(distance * .12, .9, 4.5)
            footballer.parts.append(self.make_wait("gk_idle", 0, position, heading(to_ball)))
            self.scene.footballers[keeper] = footballer

    def mark_attackers(self, max_count):
        """Adds a defender for each attacker whom nobody marks yet. He stays close to the attacker, on the side of the goal and
        slightly towards the ball. Returns the number of added defenders."""
        carrier = next((touch.who for touch in self.scene.touches if touch.who != "ball"), None)
        attackers = [name for name in self.paths if name[0] == "A" and name not in ("AK", carrier)]
        attackers.sort(key=lambda name: np.linalg.norm(self.paths[name] - self.ball_path, axis=1).mean())
        last = np.searchsorted(self.times, self.end_time, "right") - 1
        count = 0
        for name in attackers:
            path = self.paths[name]
            if count >= max_count:
                break
            is_marked = any(other_name[0] == "D" and np.linalg.norm(other - path, axis=1).mean() < 3.6
                            for other_name, other in self.paths.items())
            if is_marked:
                continue

            to_goal = (GOAL - path) / np.linalg.norm(GOAL - path, axis=1)[:, None]
            to_ball = (self.ball_path - path) / np.maximum(np.linalg.norm(self.ball_path - path, axis=1)[:, None], 1)
            choices = []
            for i, (goal_offset, ball_offset) in enumerate(((1.5, .5), (2.1, 0), (1.6, -.6), (2.6, .8), (.6, 1.5))):
                positions = path + to_goal * goal_offset + to_ball * ball_offset
                footballer = self.make_candidate("D", positions[0], positions[last], variation=.4)
                rating = self.rate(self.path(footballer), name) if self.follows_rules(footballer) else -1
                choices.append((rating, -i, footballer))
            if self.add_best(choices):
                count += 1
        return count


def closest_distance(path, other):
    """Returns the smallest distance between two footballers, or between a footballer and the ball."""
    return np.linalg.norm(path - other, axis=1).min()


def hides_important_point(view, side, distance):
    """Returns True if a footballer at this position relative to the camera hides something important, or distracts from it."""
    for point_side, point_distance in view.important_points:
        if point_distance <= 1:
            continue
        width = .55 / distance + .45 / point_distance  # combined width of both as seen by the camera
        if distance >= point_distance + 9:
            width *= .5
        if abs(side / distance - point_side / point_distance) < width:
            return True
    return False
