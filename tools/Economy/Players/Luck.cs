/*
 * Makes a rarity likelier the longer it is missing, with a counter and a random target for each
 * pair of type and rarity: Roll reads them, Advance counts up, and Arm starts over with a new
 * target.
 */
namespace Kelthorn.Tools.Economy.Players;

/// <summary>Counts how long a rarity has been missing; the longer, the likelier.</summary>
internal sealed class Luck(Random chance)
{
    private readonly Dictionary<(PityType, RarityType), (int Target, int Counter)> timers = [];

    public bool Roll(PityType kind, RarityType rarity, float basicChance, PityData pity)
    {
        var (target, counter) = timers.GetValueOrDefault((kind, rarity));
        int last = pity.Progress.Length - 1;
        // On reaching the target, or past the table's end, the last percentage applies.
        float extra = counter == 0 ? 0 : pity.Progress[counter == target || counter > last ? last : counter] / 100;
        return chance.NextSingle() < basicChance + extra;
    }

    public void Arm(PityType kind, RarityType rarity, PityData pity) =>
        timers[(kind, rarity)] = (pity.Min + (pity.Max > pity.Min ? chance.Next(pity.Max - pity.Min) : 0), 0);

    public void Advance(PityType kind, RarityType rarity, PityData pity)
    {
        var (target, counter) = timers.GetValueOrDefault((kind, rarity));
        // With target 3, the counter runs 1, 2, 3 and then restarts at 0. An unknown pair has
        // target 0, so its first call arms it.
        if (counter + 1 > target) Arm(kind, rarity, pity);
        else timers[(kind, rarity)] = (target, counter + 1);
    }

    /// <summary>Every start of the game begins anew.</summary>
    public void Forget()
    {
        // Copies the keys because Arm writes to the dictionary during the loop.
        foreach (var (kind, rarity) in timers.Keys.ToArray())
        {
            Arm(kind, rarity, kind == PityType.Resource ? Gifts.Pity(kind, rarity) : Chests.Pity(rarity));
        }
    }
}
