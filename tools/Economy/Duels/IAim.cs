namespace Kelthorn.Tools.Economy.Duels;

/// <summary>Decides where an archer aims and how accurate each shot is.</summary>
internal interface IAim
{
    /// <summary>Aims the next shot.</summary>
    /// <param name="random">Random number generator for the duel.</param>
    /// <param name="isHindered">Whether ice or an electric shock makes the archer less accurate.</param>
    /// <returns>Height to aim at, in world units, and the aiming error in degrees. Positive errors aim too high.</returns>
    (float Target, float Error) AimNextShot(Random random, bool isHindered);

    /// <summary>Called after each shot. Bots adjust their accuracy here.</summary>
    /// <param name="isHit">Whether the shot was a hit.</param>
    /// <param name="random">Random number generator for the duel.</param>
    void OnShot(bool isHit, Random random);
}
