namespace Kelthorn.Tools.Economy.Duels;

/// <summary>A person: errs to both sides, mostly little, and by the same measure all duel long.</summary>
internal sealed class Hand(float degrees) : IAim
{
    private const float Hindered = 1.35f; // by ice or a shock

    public (float Target, float Error) Next(Random chance, bool isHindered) =>
        (Flight.Body + 0.2f, degrees * (isHindered ? Hindered : 1) * Normal(chance));

    public void Learn(bool isHit, Random chance)
    {
    }

    /// <summary>Around 0, two thirds of all between -1 and 1.</summary>
    public static float Normal(Random chance) =>
        MathF.Sqrt(-2 * MathF.Log(1 - chance.NextSingle())) * MathF.Cos(2 * MathF.PI * chance.NextSingle());
}
