namespace Kelthorn.Battle;

/// <summary>
/// A repeating sequence of 20 random animation variants. If there are enough variants, each one differs from the previous three. Both
/// clients must generate the same sequence, so calls to the random generator mustn't depend on anything that can differ between them.
/// </summary>
public sealed class VariantRoll
{
    /// <summary>Number of variants in the sequence.</summary>
    private const int Length = 20;

    /// <summary>Maximum number of attempts to replace a variant that was used recently.</summary>
    private const int MaxAttempts = 20;

    /// <summary>Maximum number of recent variants that the next one must differ from.</summary>
    private const int MaxMemory = 3;

    /// <summary>Probability of a rare variant, from 0 to 1. Ignored for animations without rare variants.</summary>
    private const double SpecialChance = 0.3;

    private readonly VariantPick[] picks = new VariantPick[Length];
    private int cursor = -1;

    /// <summary>Generates the whole sequence.</summary>
    /// <param name="random">The round's random generator.</param>
    /// <param name="normal">Number of normal variants.</param>
    /// <param name="special">
    /// Number of rare variants, which have their own numbering from 1. The sequence never contains two in a row.
    /// </param>
    public VariantRoll(Random random, int normal, int special)
    {
        int lastSpecial = -2;
        for (int i = 0; i < Length; i++)
        {
            bool isSpecial = random.NextDouble() <= SpecialChance && special >= 1 && i > lastSpecial + 1;
            int count = isSpecial ? special : normal;
            picks[i] = new(AvoidRepetition(random.Next(1, count + 1), isSpecial, count, i), isSpecial);
            if (isSpecial) lastSpecial = i;
        }
    }

    public int Next() => picks[cursor = (cursor + 1) % Length].Value;

    /// <summary>Returns the given variant, or the next one that wasn't used recently.</summary>
    private int AvoidRepetition(int value, bool isSpecial, int count, int index)
    {
        int memory = Math.Min(count - 1, MaxMemory);
        var recent = picks.AsSpan(Math.Max(index - memory, 0)..index);
        for (int attempts = 0; attempts < MaxAttempts && recent.Contains(new(value, isSpecial)); attempts++)
            value = value % count + 1;
        return value;
    }

    private readonly record struct VariantPick(int Value, bool IsSpecial);
}
