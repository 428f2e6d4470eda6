namespace Kelthorn.Tools.Economy.Duels;

/// <summary>Aims like a human player. Errors are random and mostly small, and the accuracy doesn't change during a duel.</summary>
/// <param name="degrees">Typical aiming error in degrees. Two thirds of all shots are more accurate than this.</param>
internal sealed class Hand(float degrees) : IAim
{
    /// <summary>Factor by which errors grow while ice or a shock spoils the aim.</summary>
    private const float Hindered = 1.35f;

    public (float Target, float Error) Next(Random chance, bool isHindered) =>
        (Flight.Body + 0.2f, degrees * (isHindered ? Hindered : 1) * Normal(chance));

    public void Learn(bool isHit, Random chance)
    {
    }

    /// <summary>Returns a normally distributed random number. Two thirds of all numbers are between -1 and 1.</summary>
    public static float Normal(Random chance) =>
        MathF.Sqrt(-2 * MathF.Log(1 - chance.NextSingle())) * MathF.Cos(2 * MathF.PI * chance.NextSingle());
}
