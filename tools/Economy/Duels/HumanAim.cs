namespace Kelthorn.Tools.Economy.Duels;

/// <summary>Aims like a human player, with random errors that are mostly small. The accuracy doesn't improve during a duel.</summary>
/// <param name="aimingError">Typical aiming error in degrees. Two thirds of all shots are more accurate than this.</param>
internal sealed class HumanAim(float aimingError) : IAim
{
    /// <summary>Factor for aiming errors while ice or an electric shock makes the archer less accurate.</summary>
    private const float HinderedFactor = 1.35f;

    public (float Target, float Error) AimNextShot(Random random, bool isHindered) =>
        (ArrowFlight.BodyHeight + 0.2f, aimingError * (isHindered ? HinderedFactor : 1) * GetNormalRandom(random));

    public void OnShot(bool isHit, Random random)
    {
    }

    /// <summary>Returns a normally distributed random number. Two thirds of the results are between -1 and 1.</summary>
    public static float GetNormalRandom(Random random) =>
        MathF.Sqrt(-2 * MathF.Log(1 - random.NextSingle())) * MathF.Cos(2 * MathF.PI * random.NextSingle());
}
