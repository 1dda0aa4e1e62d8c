"""Reads a save with a BSON reader that is not the game's, and prints a value of each kind."""
import sys
import bson
from bson.binary import UuidRepresentation

with open(sys.argv[1], "rb") as file:
    save = bson.decode(file.read(), bson.CodecOptions(uuid_representation=UuidRepresentation.UNSPECIFIED))
item = save["_currentLevel"]["Stuff"]["Level/Kitchen/Mug"]
for value in (
    save["MuteMusic"],
    save["_currencies"],
    save["LastDailyTicketsGiftTime"],
    save["_completedLevels"][1],
    item["pos"]["x"],
    save["_energyRestoredTime"].isoformat(),
    save["_collectedStuff"][0].subtype,
    save["_collectedStuff"][0].hex(),
    save["_homeData"][0]["OpenedOnLevel"],
):
    print(value)
