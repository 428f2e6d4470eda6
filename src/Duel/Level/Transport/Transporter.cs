using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Carries the obstacle of a spot. Derived classes move the obstacle, but this class leaves it in place.</summary>
public class Transporter : Script, INetworkIdentified
{
    public uint Id { get; set; }

    public BaseObstacle? Obstacle { get; set; }

    /// <summary>Parent of the obstacle, moved by the transporter.</summary>
    public required Transform Carrier { get; init; }

    /// <summary>Whether the next turn has to wait for this transporter.</summary>
    public virtual bool IsActing => false;

    /// <summary>Movement of the carrier during the last fixed update.</summary>
    public virtual FrameMotion Motion => default;

    /// <summary>Called when the round begins and whenever the spot gets another obstacle.</summary>
    public virtual void Activate() { }

    /// <summary>Called between two turns. Obstacles that only move between turns start here.</summary>
    public virtual void Begin() { }

    /// <summary>Called when the obstacle is gone. Stops all movement.</summary>
    public virtual void StopAll() => StopAllRoutines();

    /// <summary>Returns the initial state that the other player's game needs before the first turn, or null if it needs none.</summary>
    public virtual byte[]? GetStartData() => null;

    public virtual void SetStartData(byte[]? data) { }

    /// <summary>Returns the current position data for the other player's game, or null if it needs none.</summary>
    public virtual byte[]? GetTurnData() => null;

    public virtual void SetTurnData(byte[]? data) { }
}
