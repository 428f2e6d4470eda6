namespace Kelthorn.Battle;

/// <summary>Something that a player aims with.</summary>
public interface IAimInput
{
    /// <summary>Each frame while the player may shoot and his archer is ready.</summary>
    void Step();

    /// <summary>Ends a running aim without a shot.</summary>
    void Cancel();
}
