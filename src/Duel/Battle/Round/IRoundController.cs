namespace Kelthorn.Battle;

/// <summary>The round as the battle's mode sees it.</summary>
public interface IRoundController
{
    /// <param name="isMaster">Whether this game drives the first turn.</param>
    void Begin(bool isMaster);
}
