"""Adds the footballers that a scene doesn't list."""
import random

import numpy as np

from cameras import camera
from kit import HALF_LENGTH, HALF_WIDTH
from moving import MOTIONS, SHOTS, Act, Go, Man, Wait, difference, heading, rotated

GOAL = np.array([0, HALF_LENGTH])
TOP_SPEED = 5.6
ROOM = 1.0  # minimum distance between two footballers, from centre to centre
FEELINGS = {("goal", "A"): ("goal_jump", "goal_fist", "goal_roar", "clap"),
            ("goal", "D"): ("lose_hands_on_head", "idle_hands_on_hips", "lose_knees"),
            ("close", "A"): ("lose_hands_on_head", "complain"), ("close", "D"): ("clap", "goal_fist"),
            ("foul", "A"): ("complain", "referee_point"), ("foul", "D"): ("idle_hands_on_hips", "complain")}


def add_others(scene):
    """Adds attackers who make runs in view of the camera, defenders who mark them on the goal side, and their reactions to events."""
    if any(scene.others):
        Others(scene).add()


class Others:
    def __init__(self, scene):
        self.scene, self.rng = scene, random.Random(scene.name)
        self.times = np.linspace(0, scene.end, 1 + max(12, round(scene.end / .25)))
        balls = [scene.ball_at(t) for t in self.times]
        self.balls = np.array([[*scene.origin] if ball is None else ball[[0, 2]] for ball in balls])
        self.paths = {name: self.path(man) for name, man in scene.men.items()}
        self.views = [self.view(t) for t in self.times]
        self.shown = np.ones(len(self.times))
        self.event, self.kind = self.find_event()
        self.react = self.event is not None and self.event < scene.end - .9
        self.stops = self.event + .4 if self.react else scene.end + .02
        self.is_kickoff = any(rest[0] == "kick-off" for _, _, _, rest in scene.cues)

    def path(self, man):
        return np.array([man.where(t)[0] for t in self.times])

    def has_room(self, man):
        """True if he never overlaps with another footballer."""
        return all(np.linalg.norm(man.where(time)[0] - other.where(time)[0]) > ROOM
                   for time in np.arange(0, self.scene.end, .1) for name, other in self.scene.men.items() if name != man.name)

    def view(self, time):
        """Camera position, right and forward direction on the ground, tangent of half the horizontal field of view, and the positions that
        must stay visible, relative to the camera: (side, distance)."""
        eye, look, shot = camera(self.scene, time)
        ahead = (look - eye)[[0, 2]] / max(np.linalg.norm((look - eye)[[0, 2]]), 1e-6)
        right, eye = np.array([ahead[1], -ahead[0]]), eye[[0, 2]]
        men = {shot["subject"], self.scene.key, shot["second"] if isinstance(shot["second"], str) else None} & set(self.scene.men)
        heroes = [self.scene.men[name].where(time)[0] for name in men] + [b for b in [self.scene.ball_at(time)] if b is not None]
        heroes = [(h if len(h) == 2 else h[[0, 2]]) - eye for h in heroes]
        return eye, right, ahead, np.tan(np.radians(shot["lens"]) / 2) * 16 / 9, [(h @ right, h @ ahead) for h in heroes]

    def find_event(self):
        """Returns the time and kind of the event that the others react to."""
        for _, at, word, rest in self.scene.cues:
            if word == "show" and rest[0] in ("goal", "foul"):
                return at, rest[0]
        for before, mark in zip([None, *self.scene.touches], self.scene.touches):
            if mark.who[0] == "D" and before and before.word in SHOTS:  # cleared off the line, or blocked
                return mark.time, "close"
            if mark.who == "DK" or mark.who == "ball" and mark.place[1] > HALF_LENGTH - .5 and mark.time > .5:
                return mark.time, "close"
        return None, None

    def rate(self, path, partner=None, near=2.4):
        """Rates how well a path fills the frame. Negative if it collides with others or blocks the view."""
        worth = 0
        if np.abs(path[:, 0]).max() > HALF_WIDTH - .5 or np.abs(path[:, 1]).max() > HALF_LENGTH - 2:
            return -1
        for name, other in self.paths.items():
            if np.linalg.norm(path - other, axis=1).min() < (1.0 if name == partner else near):
                return -1
        if self.scene.touches and np.linalg.norm(path - self.balls, axis=1).min() < 2.4:
            return -1
        for place, (eye, right, ahead, wide, heroes), shown in zip(path, self.views, self.shown):
            side, far = (place - eye) @ right, (place - eye) @ ahead
            if np.hypot(side, far) > 2 and (far < -.5 or abs(side) > far * wide + 1.2):
                continue
            if far < 5.5:
                return -1
            for hero_side, hero_far in heroes:
                if hero_far > 1 and abs(side / far - hero_side / hero_far) < (.55 / far + .45 / hero_far) * (1 if far < hero_far + 9 else .5):
                    return -1
            if abs(side) < far * wide * .92:
                worth += min(1, 12 / far) / shown
        return worth

    def may_stand(self, side, place):
        """At the kick-off, all footballers must be in their own half, and opponents outside the centre circle."""
        return not self.is_kickoff or (place[1] < -.5 if side == "A" else place[1] > .5 and np.linalg.norm(place) > 6.4)

    def varied_movement(self, side, a, b, ease):
        """Returns a movement with random timing, speed and curvature, so that no two footballers move alike. ease: amount of variation."""
        rng = self.rng
        starts, stops = max(0, rng.uniform(-.6, .9) * ease), self.stops + rng.uniform(-.7, .4) * ease
        b = a + rotated(rng.uniform(-20, 20) * ease, b - a) * (stops - starts) / self.stops * rng.uniform(1 - .3 * ease, 1 + .1 * ease)
        look, far = heading(self.balls[0] - a), np.linalg.norm(b - a)
        speed = far / max(stops - starts, .1)
        near = np.linalg.norm(a - self.balls[0]) < 16
        parts = [Wait(0, MOTIONS["idle_ready" if near else "idle_look"], a, look, self.scene.ball_roughly)]
        if far < 1.2 or speed < 1.1:  # too slow for a jog: stands instead
            return parts
        direction, bend = heading(b - a), rng.uniform(-40, 40) * ease
        turns = abs(difference(look, direction)) > 110
        if side == "D" and speed < 3.2 and turns:  # he retreats while facing the ball
            go = Go(starts, stops, a, direction + 180, b, direction + 180, backwards=True)
        else:
            starts = 0 if turns else starts  # if he would have to turn round, he is already running when the scene begins
            go = Go(starts, stops, a, look if starts else direction + bend, b, direction - bend, keeps_running=(True, True))
            if side == "A" and go.motion.name == "run" and a[1] > self.balls[0][1] - 3 and rng.random() < .4:
                go.motion = MOTIONS["run_call"]
        return [*parts, go] if starts else [go]

    def fall_out_of_step(self, go):
        """Chooses the phase of the stride that differs most from others with the same gait."""
        apart = []
        for time in np.linspace(go.start, go.end, 5)[1:-1]:
            parts = [man.parts[man.part(time)] for man in self.scene.men.values()]
            apart += [go.share_of_stride(time) - part.share_of_stride(time) for part in parts if isinstance(part, Go) and part.motion is go.motion]
        if apart:
            go.phase += max(np.arange(0, 1, .1), key=lambda more: np.abs((np.array(apart) + more + .5) % 1 - .5).min())

    def candidate(self, side, a, b, ease=1):
        number = 1 + max([int(n[1:]) for n in self.scene.men if n[0] == side and n[1:].isdigit()] or [0])
        man = Man(f"{side}{number}")
        man.parts = self.varied_movement(side, a, b, ease)
        return man

    def add_best(self, choices):
        """Adds the candidate with the best rating. Returns False if none fits."""
        best = max(choices, key=lambda choice: choice[:2], default=(-1,))
        if best[0] >= 0:
            self.add_man(best[2])
        return best[0] >= 0

    def add_man(self, man):
        for part in man.parts:
            if isinstance(part, Go):
                self.fall_out_of_step(part)
        last, time = man.parts[-1], self.stops + self.rng.uniform(0, .4)
        if isinstance(last, Go):
            if self.react and last.end > self.stops - .2:
                time = last.end
            elif last.end < self.scene.end:
                man.parts.append(Wait(last.end, MOTIONS["idle_ready"], *last.where(last.end), self.scene.ball_roughly))
        if self.react:
            self.add_reaction(man, time, *man.parts[-1].where(time))
        self.scene.men[man.name] = man
        self.paths[man.name] = self.path(man)
        for i, (place, (eye, right, ahead, wide, _)) in enumerate(zip(self.paths[man.name], self.views)):
            if abs((place - eye) @ right) < (place - eye) @ ahead * wide:
                self.shown[i] += 1

    def add_reaction(self, man, time, place, yaw):
        hero, side, rng = self.scene.men.get(self.scene.key), man.name[0], self.rng
        if self.kind == "goal" and side == "A" and hero:  # they all run to the scorer
            to = hero.where(self.scene.end)[0]
            away = (place - to) / max(np.linalg.norm(place - to), 1e-6)
            reach, speed = to + away * rng.uniform(2.2, 3.2), rng.uniform(4.4, 6)
            wanted = np.linalg.norm(reach - place)
            if wanted > 2.5 and np.linalg.norm(place - to) > 3.2 and abs(difference(yaw, heading(reach - place))) < 110:
                stops = min(time + wanted / speed, self.scene.end + .3)
                reach = place + (reach - place) * (stops - time) * speed / wanted
                go = Go(time, stops, place, yaw, reach, heading(reach - place))
                go.motion = MOTIONS["run_call"] if rng.random() < .5 else go.motion
                self.fall_out_of_step(go)
                man.parts.append(go)
                if self.is_unobstructed(go) and self.has_room(man):
                    time, place, yaw = stops, reach, heading(to - reach)
                else:
                    man.parts.pop()
        elif hero:
            yaw += np.clip(difference(yaw, heading(self.balls[-1] - place)) * .6, -80, 80)
        feelings = FEELINGS[self.kind, side]
        for feeling in rng.sample(feelings, len(feelings)):
            act = Act(time, MOTIONS[feeling], place, yaw)
            stop = time + act.motion.length
            after = [] if act.motion.loop or act.motion.is_down else [Wait(stop, MOTIONS["idle"], *act.where(stop), self.scene.ball_roughly)]
            man.parts += [act, *after]
            if self.has_room(man):
                return
            del man.parts[-1 - len(after):]
        man.parts.append(Wait(time, MOTIONS["idle"], place, yaw, self.scene.ball_roughly))

    def is_unobstructed(self, go):
        for time, (eye, right, ahead, wide, heroes) in zip(self.times, self.views):
            if go.start <= time:
                place = go.where(time)[0]
                side, far = (place - eye) @ right, (place - eye) @ ahead
                if 0 < far < 5 and abs(side) < far * wide + 1:
                    return False
                if any(0 < far < hero_far + .5 and abs(side / far - s / hero_far) < .5 / far + .4 / hero_far for s, hero_far in heroes):
                    return False
        return True

    def gather(self, wanted):
        """A celebration: teammates run after the scorer and form a half circle around him that is open towards the camera."""
        hero, end = self.scene.men[self.scene.key], self.scene.end
        start, (to, _) = hero.where(0)[0], hero.where(end)
        eye = self.views[-1][0]
        open_side = heading(eye - to)
        for turn in (75, -80, 140, -135, 180, 110, -108):
            if wanted <= 0:
                return
            for _ in range(60):
                goal = to + rotated(open_side + turn + self.rng.uniform(-12, 12), (0, self.rng.uniform(1.5, 2.6)))
                a = start + rotated(heading(start - to) + self.rng.uniform(-75, 75), (0, self.rng.uniform(2.5, 12)))
                far = np.linalg.norm(goal - a)
                arrives = max(far / 6.2, min(self.rng.uniform(1.6, 3.2), end - .6))
                man = Man(f"A{1 + max(int(n[1:]) for n in self.scene.men if n[0] == 'A' and n[1:].isdigit())}")
                direction, look = heading(goal - a), heading(to - goal)
                go = Go(0, arrives, a, direction, goal, look)
                cheer = Act(arrives, MOTIONS[self.rng.choice(("goal_jump", "goal_fist", "goal_roar", "clap", "goal_jump"))], goal, look)
                man.parts = [go, cheer]
                if not cheer.motion.loop and arrives + cheer.motion.length < end:
                    stop = arrives + cheer.motion.length
                    man.parts.append(Act(stop, MOTIONS["clap"], *cheer.where(stop)))
                if self.rate(self.path(man), near=ROOM) > 0 and self.has_room(man):
                    break
            else:
                continue
            if go.motion.name == "run" and self.rng.random() < .5:
                go.motion = MOTIONS["run_call"]
            self.fall_out_of_step(go)
            self.scene.men[man.name] = man
            self.paths[man.name] = self.path(man)
            wanted -= 1

    def add(self):
        scene, rng = self.scene, self.rng
        wanted = dict(zip("AD", scene.others))
        hero = scene.men.get(scene.key)
        if hero and not scene.touches and any(isinstance(part, Act) and part.motion.name.startswith("goal_") for part in hero.parts):
            return self.gather(wanted["A"])
        displacement = self.balls[-1] - self.balls[0]
        corner = abs(self.balls[0][0]) > 20 and self.balls[0][1] > 33
        centre = np.array([0, 28.5]) if corner else self.balls[0] * [.8, 1]
        displacement = displacement * 0 if corner else displacement * [.4, .8] * min(1, TOP_SPEED * scene.end / max(np.linalg.norm(displacement), 1e-6))
        spots = [centre + [x, z] for x in range(-18, 19, 3) for z in range(-9, 16, 3)]
        for _ in range(wanted["A"]):
            choices = []
            for spot in spots:
                a = spot + [rng.uniform(-1, 1), rng.uniform(-1, 1)]
                man = self.candidate("A", a, a + displacement)
                path = self.path(man)
                if a[1] > 30 or path[-1][1] > 31.5 or not self.may_stand("A", a) or any(
                        n[0] == "A" and np.linalg.norm(path - p, axis=1).min() < 4 for n, p in self.paths.items()):
                    continue
                choices.append((self.rate(path), -np.linalg.norm(a - self.balls[0]), man))
            if not self.add_best(choices):
                break
        self.mark(wanted)
        for _ in range(wanted["D"]):  # the remaining defenders stand between ball and goal, or follow the ball
            choices = []
            for far in (5, 8, 12, -5, -8):
                for lane in (-9, -5, 0, 5, 9):
                    to_goal = (GOAL - self.balls[0]) / max(np.linalg.norm(GOAL - self.balls[0]), 1)
                    a = (centre if corner else self.balls[0]) + to_goal * far + [lane, 0]
                    man = self.candidate("D", a, a + displacement * .8)
                    choices.append((self.rate(self.path(man)) if self.may_stand("D", a) else -1, -abs(far), man))
            if not self.add_best(choices):
                break
        for keeper, end in (("DK", 1), ("AK", -1)):
            if keeper not in scene.men:
                man, line = Man(keeper), GOAL * end
                ball = self.balls.mean(0) - line
                far = np.linalg.norm(ball)
                place = line + ball / far * np.clip(far * .12, .9, 4.5)
                man.parts.append(Wait(0, MOTIONS["gk_idle"], place, heading(ball), scene.ball_roughly))
                scene.men[keeper] = man

    def mark(self, wanted):
        """Adds a defender for each unmarked attacker, an arm's length away towards the goal and slightly towards the ball."""
        carrier = next((m.who for m in self.scene.touches if m.who != "ball"), None)
        free = [n for n in self.paths if n[0] == "A" and n not in ("AK", carrier)]
        free.sort(key=lambda n: np.linalg.norm(self.paths[n] - self.balls, axis=1).mean())
        for name in free:
            path = self.paths[name]
            if wanted["D"] <= 0:
                break
            if any(n[0] == "D" and np.linalg.norm(p - path, axis=1).mean() < 3.6 for n, p in self.paths.items()):
                continue
            to_goal = (GOAL - path) / np.linalg.norm(GOAL - path, axis=1)[:, None]
            to_ball = (self.balls - path) / np.maximum(np.linalg.norm(self.balls - path, axis=1)[:, None], 1)
            choices = []
            for i, (near, side) in enumerate(((1.5, .5), (2.1, 0), (1.6, -.6), (2.6, .8), (.6, 1.5))):
                places = path + to_goal * near + to_ball * side
                man = self.candidate("D", places[0], places[-1], ease=.4)
                choices.append((self.rate(self.path(man), name) if self.may_stand("D", places[0]) else -1, -i, man))
            wanted["D"] -= self.add_best(choices)
