namespace Kelthorn.Tools.Economy.Players;

/// <summary>A simulated player's pity timers, which raise the chance of a rarity the longer it hasn't dropped.</summary>
internal sealed class PityTimers(Random random)
{
    private readonly Dictionary<(PityType, RarityType), (int Target, int Counter)> timers = [];

    /// <summary>Decides at random whether a reward of the given rarity drops. The pity timer's bonus increases the chance.</summary>
    /// <param name="kind">Type of the pity timer.</param>
    /// <param name="rarity">Rarity of the reward.</param>
    /// <param name="basicChance">Chance without the pity timer's bonus, from 0 to 1.</param>
    /// <param name="pity">Rules of the pity timer.</param>
    public bool Roll(PityType kind, RarityType rarity, float basicChance, PityData pity)
    {
        var (target, counter) = timers.GetValueOrDefault((kind, rarity));
        int last = pity.Progress.Length - 1;
        bool isHighest = counter == target || counter > last;
        float bonus = counter == 0 ? 0 : pity.Progress[isHighest ? last : counter] / 100;
        return random.NextSingle() < basicChance + bonus;
    }

    /// <summary>
    /// Restarts a timer and picks at random how many gifts or chests the player must open until it reaches its maximum bonus.
    /// </summary>
    public void Restart(PityType kind, RarityType rarity, PityData pity) =>
        timers[(kind, rarity)] = (pity.Min + (pity.Max > pity.Min ? random.Next(pity.Max - pity.Min) : 0), 0);

    /// <summary>
    /// Advances a timer after a gift or chest is opened, or restarts the timer if it had already reached its maximum bonus.
    /// </summary>
    public void Advance(PityType kind, RarityType rarity, PityData pity)
    {
        var (target, counter) = timers.GetValueOrDefault((kind, rarity));
        if (counter + 1 > target) Restart(kind, rarity, pity);
        else timers[(kind, rarity)] = (target, counter + 1);
    }

    /// <summary>Restarts all timers, as the game does on startup.</summary>
    public void RestartAll()
    {
        foreach (var (kind, rarity) in timers.Keys.ToArray())
        {
            Restart(kind, rarity, kind == PityType.Resource ? Gifts.Pity(kind, rarity) : Chests.Pity(rarity));
        }
    }
}
