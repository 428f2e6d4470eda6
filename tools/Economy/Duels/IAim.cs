namespace Kelthorn.Tools.Economy.Duels;

/// <summary>Decides where an archer aims and how accurate each shot is.</summary>
internal interface IAim
{
    /// <summary>Aims the next shot.</summary>
    /// <param name="random">Random generator of the duel.</param>
    /// <param name="isHindered">Whether ice or a shock spoils the aim.</param>
    /// <returns>Height of the target in world units, and the aiming error in degrees. Positive errors are too high.</returns>
    (float Target, float Error) AimNextShot(Random random, bool isHindered);

    /// <summary>Called after each shot, so that a bot can adjust its accuracy.</summary>
    /// <param name="isHit">Whether the shot was a hit.</param>
    /// <param name="random">Random generator of the duel.</param>
    void OnShot(bool isHit, Random random);
}
