namespace Kelthorn.Rewards;

/// <summary>Type of a gift. Stored as a number, so never change existing values.</summary>
public enum GiftType
{
    Gift1 = 1,
    Gift2 = 2,
    Gift3 = 3,
    Gift4 = 4,
    Gift_tutor = 5,
    Royal = 6,
}
