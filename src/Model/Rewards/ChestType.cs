namespace Kelthorn.Rewards;

/// <summary>Type of a chest. Stored as a number, so never change existing values.</summary>
public enum ChestType
{
    Empty = 0,
    Chest1 = 1,
    Chest2 = 2,
    Chest3 = 3,
    Chest4 = 4,
    Chest5 = 5,
    Chest6 = 6,
    Chest_tutor = 7,
    Chest_tutor_lvlUP = 8,
    ChestQuest = 9,
    ChestQuest2 = 10,
    ChestQuest3 = 11,
}
