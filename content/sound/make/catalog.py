"""The list of all sound events: each recipe signs itself in with a line above it."""
from dataclasses import dataclass
from typing import Callable

EVENTS = {}


@dataclass
class Event:
    name: str            # as the game posts it, such as "sfx/ui/ui_select"
    recipe: Callable
    loud: float          # in the mix, in LUFS: an effect at its loudest moment, a loop as a whole
    pitch: float = 0.0   # a random change of up to so many semitones up or down
    voices: int = 2      # how many may sound at once
    takes: int = 1
    rising: bool = False  # the takes are steps of a ladder, not variations
    loop: bool = False

    def files(self):
        """The names of the takes. The first variation has the event's own name."""
        numbers = range(1, self.takes + 1)
        return [self.name if take == 1 and not self.rising else f"{self.name}_{take}" for take in numbers]


def folder(path):
    """The decorator for the recipes of one folder. A recipe with several takes is told which one it plays."""
    def sound(**properties):
        def sign_in(recipe):
            event = Event(f"{path}/{recipe.__name__}", recipe, **properties)
            EVENTS[event.name] = event
            return recipe
        return sign_in
    return sound
