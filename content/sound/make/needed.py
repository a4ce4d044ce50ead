"""Sees that everything is there with which recordings are made. The programs of this folder import it before all else."""
import importlib.util
import shutil
import sys

if not (importlib.util.find_spec("numpy") and shutil.which("oggenc")):
    sys.exit("Recordings are made with two packages: sudo apt-get install python3-numpy vorbis-tools\n"
             "If both are there, start this program by its own name: the first line finds the python that has numpy.")
