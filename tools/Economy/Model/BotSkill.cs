namespace Kelthorn.Tools.Economy.Model;

/// <summary>Accuracy and preferred targets of the bots at one difficulty level.</summary>
/// <param name="Difficulty">Difficulty level, from 1 to <see cref="DifficultyCount"/>.</param>
internal sealed record BotSkill(int Difficulty)
{
    /// <summary>Number of difficulty levels.</summary>
    public const int DifficultyCount = 10;

    /// <summary>Number of ranges in <see cref="Errors"/>.</summary>
    public const int ErrorRangeCount = 8;

    // These limits leave bots enough room to miss on both sides of their target.

    /// <summary>Lowest aim direction for bots, from 0 (straight down) to 1 (straight up). 0.5 is horizontal.</summary>
    public const float MinAim = 0.5f;

    /// <summary>Highest aim direction for bots, from 0 (straight down) to 1 (straight up). 0.5 is horizontal.</summary>
    public const float MaxAim = 0.8f;

    /// <summary>Skill, from 0 (weakest bots) to 1 (best bots).</summary>
    private float Skill => (Difficulty - 1) / (DifficultyCount - 1f);

    /// <summary>
    /// Aiming error ranges, in hundredths of the full aiming range (1.8 degrees each). A bot starts with the first range and moves on to
    /// the next, smaller one after each miss. After a hit, it usually returns to the first.
    /// </summary>
    public (float First, float Second)[] Errors => [.. Enumerable.Range(0, ErrorRangeCount).Select(row =>
    {
        float maxError = 7.4f * MathF.Pow(0.27f, Skill) * MathF.Pow(Interpolate(0.86f, 0.8f), row);
        return (Round(maxError * 0.15f), Round(maxError));
    })];

    /// <summary>
    /// Ranges for the chance that a hit makes the bot more accurate for the rest of the duel, by removing its largest error range. The
    /// first entry applies until this has happened once, the second after that.
    /// </summary>
    public (float First, float Second)[] ImprovementChances =>
        [.. Enumerable.Range(1, 3).Select(row => (Round(Interpolate(0.05f, 0.3f) / row), Round(Interpolate(0.15f, 0.5f) / row)))];

    /// <summary>Chance that a bot continues with a random error range after a hit, rather than with the first one.</summary>
    public float RandomRangeChance => Round(Interpolate(0.3f, 0.1f));

    /// <summary>Chances of aiming for the legs, the body and the head.</summary>
    public (float Legs, float Body, float Head) PartChances => Skill switch
    {
        < 0.3f => (0.35f, 0.5f, 0.15f),
        < 0.7f => (0.3f, 0.45f, 0.25f),
        _ => (0.25f, 0.4f, 0.35f),
    };

    /// <summary>Chance that a bot aims for the same part of the body again after a hit.</summary>
    public float RepeatPartChance => Round(Interpolate(0.3f, 0.6f));

    /// <summary>Minimum and maximum number of turns between two deliberate headshots.</summary>
    public (int First, int Second) HeadshotInterval => Skill switch
    {
        < 0.4f => (6, 9),
        < 0.8f => (4, 7),
        _ => (3, 5),
    };

    /// <summary>Whether bots deliberately aim for the head every few turns.</summary>
    public bool HasDeliberateHeadshots => Difficulty > 2;

    /// <summary>Interpolates between the values for the weakest and the best bots, based on <see cref="Skill"/>.</summary>
    private float Interpolate(float weakest, float best) => weakest + (best - weakest) * Skill;
    private static float Round(float value) => MathF.Round(value, 2);
}
