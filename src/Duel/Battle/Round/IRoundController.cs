namespace Kelthorn.Battle;

/// <summary>Lets a battle mode start the round.</summary>
public interface IRoundController
{
    /// <summary>Starts the round.</summary>
    /// <param name="isMaster">Whether this client is authoritative in the first turn.</param>
    void Begin(bool isMaster);
}
