using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Carries the obstacle of a spot. This one stays where it is.</summary>
public class Transporter : Script, INetworkIdentified
{
    public uint Id { get; set; }

    public BaseObstacle? Obstacle { get; set; }

    /// <summary>What it moves; the obstacle hangs on it.</summary>
    public required Transform Carrier { get; init; }

    /// <summary>The turn waits for it.</summary>
    public virtual bool IsActing => false;

    /// <summary>In the last step.</summary>
    public virtual FrameMotion Motion => default;

    /// <summary>The round begins, or it has got another obstacle.</summary>
    public virtual void Activate() { }

    /// <summary>Its move between two turns.</summary>
    public virtual void Begin() { }

    /// <summary>It has lost its obstacle.</summary>
    public virtual void StopAll() => StopAllRoutines();

    /// <summary>What the other player's game has to know of it before the first turn.</summary>
    public virtual byte[]? GetStartData() => null;

    public virtual void SetStartData(byte[]? data) { }

    /// <summary>Where it is, for the other player's game.</summary>
    public virtual byte[]? GetTurnData() => null;

    public virtual void SetTurnData(byte[]? data) { }
}
