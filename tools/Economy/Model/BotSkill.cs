namespace Kelthorn.Tools.Economy.Model;

/// <summary>How a bot of one difficulty shoots. Errors are hundredths of the aim, 1.8 degrees each.</summary>
internal sealed record BotSkill(int Difficulty)
{
    public const int Difficulties = 10, Rows = 8;

    /// <summary>Aims that bots allow themselves: from straight ahead to steep, so that they miss to both sides.</summary>
    public const float LeastAim = 0.5f, MostAim = 0.8f;

    private float Skill => (Difficulty - 1) / (Difficulties - 1f); // 0 to 1

    /// <summary>After each miss the next row, which is narrower; after a hit back to the first.</summary>
    public (float First, float Second)[] Errors => [.. Enumerable.Range(0, Rows).Select(row =>
    {
        float widest = 7.4f * MathF.Pow(0.27f, Skill) * MathF.Pow(Between(0.86f, 0.8f), row);
        return (Round(widest * 0.15f), Round(widest));
    })];

    /// <summary>Chance that a hit makes the first row useless for the rest of the duel.</summary>
    public (float First, float Second)[] Improves =>
        [.. Enumerable.Range(1, 3).Select(row => (Round(Between(0.05f, 0.3f) / row), Round(Between(0.15f, 0.5f) / row)))];

    /// <summary>Chance that a hit is followed by any row instead of the first.</summary>
    public float AnyRow => Round(Between(0.3f, 0.1f));

    public (float Legs, float Body, float Head) Parts => Skill switch
    {
        < 0.3f => (0.35f, 0.5f, 0.15f),
        < 0.7f => (0.3f, 0.45f, 0.25f),
        _ => (0.25f, 0.4f, 0.35f),
    };

    public float SamePart => Round(Between(0.3f, 0.6f));

    /// <summary>Turns between two shots that are meant for the head.</summary>
    public (int First, int Second) HeadEvery => Skill < 0.4f ? (6, 9) : Skill < 0.8f ? (4, 7) : (3, 5);
    public bool HeadForced => Difficulty > 2;

    private float Between(float poorest, float best) => poorest + (best - poorest) * Skill;
    private static float Round(float value) => MathF.Round(value, 2);
}
