"""Where the bar at the top of the castle shows the player's name and goods.

Points (half pixels): x from the left edge of the window, y from the line 640 pixels below its top edge.
"""
from tables import table

UPPER, LOWER = 312, 300

# The value shown and its place. The year stands above the military orders by itself.
VALUES = [
    ("nn", 75, UPPER), ("lv", 75, LOWER), ("jl", 151, LOWER),
    ("gl", 258, UPPER), ("fd", 331, UPPER), ("ww", 404, UPPER),
    ("sl", 258, LOWER), ("sn", 331, LOWER), ("jg", 404, LOWER),
]

# The icons explain themselves when tapped; their order is that of the explanations.
ICONS = [
    ("tip_gold.png", 226, UPPER), ("tip_silver.png", 226, LOWER), ("tip_food.png", 299, UPPER),
    ("tip_soldiers.png", 299, LOWER), ("tip_prestige.png", 372, UPPER), ("tip_merit.png", 372, LOWER),
]
SEASONS = [125, UPPER, "chun.webp", "xia.webp", "qiu.webp", "dong.webp"]


def main():
    table("castle", "playerInfoView.json", {
        "data": [[key, "", x, y, ""] for key, x, y in VALUES],
        "image": [[x, y, picture] for picture, x, y in ICONS] + [SEASONS],
    })


if __name__ == "__main__":
    main()
