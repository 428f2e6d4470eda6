namespace Kelthorn.Tools.Economy.Duels;

/// <summary>What an archer aims at, and how he errs.</summary>
internal interface IAim
{
    /// <returns>A height above the feet, and degrees above the right angle.</returns>
    (float Target, float Error) Next(Random chance, bool isHindered);

    void Learn(bool isHit, Random chance);
}
