namespace Kelthorn.Battle;

/// <summary>
/// Twenty draws from the round's generator, used again and again. No draw repeats one of the last three of its sort, if there are enough others. Both
/// players' games draw the same: the number of draws and their order must never depend on anything else.
/// </summary>
public sealed class VariantRoll
{
    private const int Length = 20, MaxBumps = 20, MaxMemory = 3;
    private const double SpecialChance = 0.3;

    private readonly VariantPick[] picks = new VariantPick[Length];
    private int cursor = -1;

    /// <param name="random">The round's.</param>
    /// <param name="normal">How many usual variants there are.</param>
    /// <param name="special">How many rare ones; they are counted from 1 too, and never follow each other.</param>
    public VariantRoll(Random random, int normal, int special)
    {
        int lastSpecial = -2;
        for (int i = 0; i < Length; i++)
        {
            bool isSpecial = random.NextDouble() <= SpecialChance && special >= 1 && i > lastSpecial + 1;
            int count = isSpecial ? special : normal;
            picks[i] = new(Vary(random.Next(1, count + 1), isSpecial, count, i), isSpecial);
            if (isSpecial) lastSpecial = i;
        }
    }

    public int Next() => picks[cursor = (cursor + 1) % Length].Value;

    private int Vary(int value, bool isSpecial, int count, int place)
    {
        int memory = Math.Min(count - 1, MaxMemory);
        var recent = picks.AsSpan(Math.Max(place - memory, 0)..place);
        for (int bumps = 0; bumps < MaxBumps && recent.Contains(new(value, isSpecial)); bumps++) value = value % count + 1;
        return value;
    }

    private readonly record struct VariantPick(int Value, bool IsSpecial);
}
