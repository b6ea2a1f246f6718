"""Adds the footballers that a scene doesn't list individually."""
import random

import numpy as np

from cameras import camera_view
from dimensions import HALF_LENGTH, HALF_WIDTH
from movement import MOTIONS, SHOTS, PlayMotion, Run, Footballer, Wait, angle_difference, heading, rotated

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


class AdditionalFootballers:
    def __init__(self, scene):
        self.scene, self.rng = scene, random.Random(scene.name)
        self.times = np.linspace(0, scene.end, 1 + max(12, round(scene.end / .25)))
        balls = [scene.ball_position(t) for t in self.times]
        self.balls = np.array([[*scene.origin] if ball is None else ball[[0, 2]] for ball in balls])
        self.paths = {name: self.path(footballer) for name, footballer in scene.footballers.items()}
        self.views = [self.view(t) for t in self.times]
        self.visible_counts = np.ones(len(self.times))
        self.event, self.event_kind = self.find_event()
        self.has_reactions = self.event is not None and self.event < scene.end - .9
        self.end_time = self.event + .4 if self.has_reactions else scene.end + .02
        self.is_kickoff = any(rest[0] == "kick-off" for _, _, _, rest in scene.cues)

    def path(self, footballer):
        return np.array([footballer.placement(t)[0] for t in self.times])

    def keeps_distance(self, footballer):
        """Returns True if the footballer never comes too close to another one."""
        return all(np.linalg.norm(footballer.placement(time)[0] - other.placement(time)[0]) > MIN_DISTANCE
                   for time in np.arange(0, self.scene.end, .1) for name, other in self.scene.footballers.items() if name != footballer.name)

    def view(self, time):
        """Returns the view of the camera on the ground: its position, its right and forward direction, the tangent of half its
        horizontal field of view, and the positions of important footballers and the ball, which nobody may hide, relative to the
        camera (side, distance)."""
        eye, look, shot = camera_view(self.scene, time)
        ahead = (look - eye)[[0, 2]] / max(np.linalg.norm((look - eye)[[0, 2]]), 1e-6)
        right, eye = np.array([ahead[1], -ahead[0]]), eye[[0, 2]]
        footballers = {shot["subject"], self.scene.key, shot["second"] if isinstance(shot["second"], str) else None} & set(self.scene.footballers)
        important_points = [self.scene.footballers[name].placement(time)[0] for name in footballers] + [b for b in [self.scene.ball_position(time)] if b is not None]
        important_points = [(p if len(p) == 2 else p[[0, 2]]) - eye for p in important_points]
        return eye, right, ahead, np.tan(np.radians(shot["lens"]) / 2) * 16 / 9, [(p @ right, p @ ahead) for p in important_points]

    def find_event(self):
        """Returns the time and the kind of the event that the additional footballers react to, or None."""
        for _, at, word, rest in self.scene.cues:
            if word == "show" and rest[0] in ("goal", "foul"):
                return at, rest[0]
        for before, action in zip([None, *self.scene.touches], self.scene.touches):
            if action.who[0] == "D" and before and before.word in SHOTS:  # a defender blocks the shot or clears the ball off the line
                return action.time, "close"
            if action.who == "DK" or action.who == "ball" and action.position[1] > HALF_LENGTH - .5 and action.time > .5:
                return action.time, "close"
        return None, None

    def rate(self, path, partner=None, min_distance=2.4):
        """Rates how well a footballer on this path fills empty parts of the frame. Returns -1 if he would collide with others or
        hide something important."""
        rating = 0
        if np.abs(path[:, 0]).max() > HALF_WIDTH - .5 or np.abs(path[:, 1]).max() > HALF_LENGTH - 2:
            return -1
        for name, other in self.paths.items():
            if np.linalg.norm(path - other, axis=1).min() < (1.0 if name == partner else min_distance):
                return -1
        if self.scene.touches and np.linalg.norm(path - self.balls, axis=1).min() < 2.4:
            return -1
        for position, (eye, right, ahead, tan_half_fov, important_points), visible_count in zip(path, self.views, self.visible_counts):
            side, distance = (position - eye) @ right, (position - eye) @ ahead
            if np.hypot(side, distance) > 2 and (distance < -.5 or abs(side) > distance * tan_half_fov + 1.2):
                continue
            if distance < 5.5:
                return -1
            for point_side, point_distance in important_points:
                if point_distance > 1 and (abs(side / distance - point_side / point_distance)
                                           < (.55 / distance + .45 / point_distance) * (1 if distance < point_distance + 9 else .5)):
                    return -1
            if abs(side) < distance * tan_half_fov * .92:
                rating += min(1, 12 / distance) / visible_count
        return rating

    def is_allowed_at_kickoff(self, side, position):
        """Returns False if the position isn't allowed at the kick-off: all footballers must be in their own half, and opponents
        outside the centre circle."""
        return not self.is_kickoff or (position[1] < -.5 if side == "A" else position[1] > .5 and np.linalg.norm(position) > 6.4)

    def varied_movement(self, side, a, b, variation):
        """Returns a movement from a to b with random timing, speed and curvature, so that footballers don't move alike.
        `variation` is a factor for the randomness."""
        rng = self.rng
        start_time, end_time = max(0, rng.uniform(-.6, .9) * variation), self.end_time + rng.uniform(-.7, .4) * variation
        b = a + rotated(rng.uniform(-20, 20) * variation, b - a) * (end_time - start_time) / self.end_time * rng.uniform(1 - .3 * variation, 1 + .1 * variation)
        yaw, distance = heading(self.balls[0] - a), np.linalg.norm(b - a)
        speed = distance / max(end_time - start_time, .1)
        near = np.linalg.norm(a - self.balls[0]) < 16
        parts = [Wait(0, MOTIONS["idle_ready" if near else "idle_look"], a, yaw, self.scene.approximate_ball_position)]
        if distance < 1.2 or speed < 1.1:  # stands, because the movement is too slow even for a jog
            return parts
        direction, curvature = heading(b - a), rng.uniform(-40, 40) * variation
        turns = abs(angle_difference(yaw, direction)) > 110
        if side == "D" and speed < 3.2 and turns:  # runs backwards and faces the ball
            run = Run(start_time, end_time, a, direction + 180, b, direction + 180, backwards=True)
        else:
            start_time = 0 if turns else start_time  # already runs when the scene begins, so he doesn't have to turn round
            run = Run(start_time, end_time, a, yaw if start_time else direction + curvature, b, direction - curvature, keeps_running=(True, True))
            if side == "A" and run.motion.name == "run" and a[1] > self.balls[0][1] - 3 and rng.random() < .4:
                run.motion = MOTIONS["run_call"]
        return [*parts, run] if start_time else [run]

    def avoid_same_stride(self, run):
        """Chooses the phase of the stride that differs most from those of other footballers with the same gait."""
        differences = []
        for time in np.linspace(run.start, run.end, 5)[1:-1]:
            parts = [footballer.parts[footballer.part_index(time)] for footballer in self.scene.footballers.values()]
            differences += [run.stride_phase(time) - part.stride_phase(time) for part in parts if isinstance(part, Run) and part.motion is run.motion]
        if differences:
            run.phase += max(np.arange(0, 1, .1), key=lambda more: np.abs((np.array(differences) + more + .5) % 1 - .5).min())

    def make_candidate(self, side, a, b, variation=1):
        number = 1 + max([int(n[1:]) for n in self.scene.footballers if n[0] == side and n[1:].isdigit()] or [0])
        footballer = Footballer(f"{side}{number}")
        footballer.parts = self.varied_movement(side, a, b, variation)
        return footballer

    def add_best(self, choices):
        """Adds the candidate with the best rating. Returns False if all candidates have negative ratings."""
        best = max(choices, key=lambda choice: choice[:2], default=(-1,))
        if best[0] >= 0:
            self.add_footballer(best[2])
        return best[0] >= 0

    def add_footballer(self, footballer):
        for part in footballer.parts:
            if isinstance(part, Run):
                self.avoid_same_stride(part)
        last, time = footballer.parts[-1], self.end_time + self.rng.uniform(0, .4)
        if isinstance(last, Run):
            if self.has_reactions and last.end > self.end_time - .2:
                time = last.end
            elif last.end < self.scene.end:
                footballer.parts.append(Wait(last.end, MOTIONS["idle_ready"], *last.placement(last.end), self.scene.approximate_ball_position))
        if self.has_reactions:
            self.add_reaction(footballer, time, *footballer.parts[-1].placement(time))
        self.scene.footballers[footballer.name] = footballer
        self.paths[footballer.name] = self.path(footballer)
        for i, (position, (eye, right, ahead, tan_half_fov, _)) in enumerate(zip(self.paths[footballer.name], self.views)):
            if abs((position - eye) @ right) < (position - eye) @ ahead * tan_half_fov:
                self.visible_counts[i] += 1

    def add_reaction(self, footballer, time, position, yaw):
        key_footballer, side, rng = self.scene.footballers.get(self.scene.key), footballer.name[0], self.rng
        if self.event_kind == "goal" and side == "A" and key_footballer:  # teammates run to the scorer
            key_position = key_footballer.placement(self.scene.end)[0]
            away_direction = (position - key_position) / max(np.linalg.norm(position - key_position), 1e-6)
            target, speed = key_position + away_direction * rng.uniform(2.2, 3.2), rng.uniform(4.4, 6)
            distance = np.linalg.norm(target - position)
            if distance > 2.5 and np.linalg.norm(position - key_position) > 3.2 and abs(angle_difference(yaw, heading(target - position))) < 110:
                end_time = min(time + distance / speed, self.scene.end + .3)
                target = position + (target - position) * (end_time - time) * speed / distance
                run = Run(time, end_time, position, yaw, target, heading(target - position))
                run.motion = MOTIONS["run_call"] if rng.random() < .5 else run.motion
                self.avoid_same_stride(run)
                footballer.parts.append(run)
                if self.is_unobstructed(run) and self.keeps_distance(footballer):
                    time, position, yaw = end_time, target, heading(key_position - target)
                else:
                    footballer.parts.pop()
        elif key_footballer:
            yaw += np.clip(angle_difference(yaw, heading(self.balls[-1] - position)) * .6, -80, 80)
        reactions = REACTIONS[self.event_kind, side]
        for reaction in rng.sample(reactions, len(reactions)):
            part = PlayMotion(time, MOTIONS[reaction], position, yaw)
            stop = time + part.motion.length
            after = [] if part.motion.loop or part.motion.ends_lying else [Wait(stop, MOTIONS["idle"], *part.placement(stop), self.scene.approximate_ball_position)]
            footballer.parts += [part, *after]
            if self.keeps_distance(footballer):
                return
            del footballer.parts[-1 - len(after):]
        footballer.parts.append(Wait(time, MOTIONS["idle"], position, yaw, self.scene.approximate_ball_position))

    def is_unobstructed(self, run):
        for time, (eye, right, ahead, tan_half_fov, important_points) in zip(self.times, self.views):
            if run.start <= time:
                position = run.placement(time)[0]
                side, distance = (position - eye) @ right, (position - eye) @ ahead
                if 0 < distance < 5 and abs(side) < distance * tan_half_fov + 1:
                    return False
                if any(0 < distance < point_distance + .5
                       and abs(side / distance - point_side / point_distance) < .5 / distance + .4 / point_distance
                       for point_side, point_distance in important_points):
                    return False
        return True

    def gather_around_scorer(self, missing_count):
        """Adds teammates who run after the scorer and celebrate in a half circle around him, which is open towards the camera."""
        key_footballer, end = self.scene.footballers[self.scene.key], self.scene.end
        start, (scorer_position, _) = key_footballer.placement(0)[0], key_footballer.placement(end)
        eye = self.views[-1][0]
        open_side = heading(eye - scorer_position)
        for turn in (75, -80, 140, -135, 180, 110, -108):
            if missing_count <= 0:
                return
            for _ in range(60):
                target = scorer_position + rotated(open_side + turn + self.rng.uniform(-12, 12), (0, self.rng.uniform(1.5, 2.6)))
                a = start + rotated(heading(start - scorer_position) + self.rng.uniform(-75, 75), (0, self.rng.uniform(2.5, 12)))
                distance = np.linalg.norm(target - a)
                arrival = max(distance / 6.2, min(self.rng.uniform(1.6, 3.2), end - .6))
                footballer = Footballer(f"A{1 + max(int(n[1:]) for n in self.scene.footballers if n[0] == 'A' and n[1:].isdigit())}")
                direction, look = heading(target - a), heading(scorer_position - target)
                run = Run(0, arrival, a, direction, target, look)
                cheer = PlayMotion(arrival, MOTIONS[self.rng.choice(("goal_jump", "goal_fist", "goal_roar", "clap", "goal_jump"))], target, look)
                footballer.parts = [run, cheer]
                if not cheer.motion.loop and arrival + cheer.motion.length < end:
                    stop = arrival + cheer.motion.length
                    footballer.parts.append(PlayMotion(stop, MOTIONS["clap"], *cheer.placement(stop)))
                if self.rate(self.path(footballer), min_distance=MIN_DISTANCE) > 0 and self.keeps_distance(footballer):
                    break
            else:
                continue
            if run.motion.name == "run" and self.rng.random() < .5:
                run.motion = MOTIONS["run_call"]
            self.avoid_same_stride(run)
            self.scene.footballers[footballer.name] = footballer
            self.paths[footballer.name] = self.path(footballer)
            missing_count -= 1

    def add(self):
        scene, rng = self.scene, self.rng
        missing_counts = dict(zip("AD", scene.others))
        key_footballer = scene.footballers.get(scene.key)
        if key_footballer and not scene.touches and any(isinstance(part, PlayMotion) and part.motion.name.startswith("goal_") for part in key_footballer.parts):
            return self.gather_around_scorer(missing_counts["A"])
        displacement = self.balls[-1] - self.balls[0]
        corner = abs(self.balls[0][0]) > 20 and self.balls[0][1] > 33
        centre = np.array([0, 28.5]) if corner else self.balls[0] * [.8, 1]
        displacement = displacement * 0 if corner else displacement * [.4, .8] * min(1, TOP_SPEED * scene.end / max(np.linalg.norm(displacement), 1e-6))
        spots = [centre + [x, z] for x in range(-18, 19, 3) for z in range(-9, 16, 3)]
        for _ in range(missing_counts["A"]):
            choices = []
            for spot in spots:
                a = spot + [rng.uniform(-1, 1), rng.uniform(-1, 1)]
                footballer = self.make_candidate("A", a, a + displacement)
                path = self.path(footballer)
                if a[1] > 30 or path[-1][1] > 31.5 or not self.is_allowed_at_kickoff("A", a) or any(
                        n[0] == "A" and np.linalg.norm(path - p, axis=1).min() < 4 for n, p in self.paths.items()):
                    continue
                choices.append((self.rate(path), -np.linalg.norm(a - self.balls[0]), footballer))
            if not self.add_best(choices):
                break
        self.mark_attackers(missing_counts)
        for _ in range(missing_counts["D"]):  # the remaining defenders are between the ball and the goal, or behind the ball
            choices = []
            for distance in (5, 8, 12, -5, -8):
                for lane in (-9, -5, 0, 5, 9):
                    to_goal = (GOAL - self.balls[0]) / max(np.linalg.norm(GOAL - self.balls[0]), 1)
                    a = (centre if corner else self.balls[0]) + to_goal * distance + [lane, 0]
                    footballer = self.make_candidate("D", a, a + displacement * .8)
                    choices.append((self.rate(self.path(footballer)) if self.is_allowed_at_kickoff("D", a) else -1, -abs(distance), footballer))
            if not self.add_best(choices):
                break
        for keeper, end in (("DK", 1), ("AK", -1)):
            if keeper not in scene.footballers:
                footballer, line = Footballer(keeper), GOAL * end
                ball = self.balls.mean(0) - line
                distance = np.linalg.norm(ball)
                position = line + ball / distance * np.clip(distance * .12, .9, 4.5)
                footballer.parts.append(Wait(0, MOTIONS["gk_idle"], position, heading(ball), scene.approximate_ball_position))
                scene.footballers[keeper] = footballer

    def mark_attackers(self, missing_counts):
        """Adds a defender for each attacker whom nobody marks yet. He stays close to the attacker, on the side of the goal and
        slightly towards the ball."""
        carrier = next((m.who for m in self.scene.touches if m.who != "ball"), None)
        unmarked = [n for n in self.paths if n[0] == "A" and n not in ("AK", carrier)]
        unmarked.sort(key=lambda n: np.linalg.norm(self.paths[n] - self.balls, axis=1).mean())
        for name in unmarked:
            path = self.paths[name]
            if missing_counts["D"] <= 0:
                break
            if any(n[0] == "D" and np.linalg.norm(p - path, axis=1).mean() < 3.6 for n, p in self.paths.items()):
                continue
            to_goal = (GOAL - path) / np.linalg.norm(GOAL - path, axis=1)[:, None]
            to_ball = (self.balls - path) / np.maximum(np.linalg.norm(self.balls - path, axis=1)[:, None], 1)
            choices = []
            for i, (goal_offset, ball_offset) in enumerate(((1.5, .5), (2.1, 0), (1.6, -.6), (2.6, .8), (.6, 1.5))):
                positions = path + to_goal * goal_offset + to_ball * ball_offset
                footballer = self.make_candidate("D", positions[0], positions[-1], variation=.4)
                choices.append((self.rate(self.path(footballer), name) if self.is_allowed_at_kickoff("D", positions[0]) else -1, -i, footballer))
            missing_counts["D"] -= self.add_best(choices)
