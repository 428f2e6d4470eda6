using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Carries the obstacle of a spot. This base class leaves the obstacle in place, and derived classes move it.</summary>
public class Transporter : Script, INetworkIdentified
{
    public uint Id { get; set; }

    public BaseObstacle? Obstacle { get; set; }

    /// <summary>Parent of the obstacle, moved by the transporter.</summary>
    public required Transform Carrier { get; init; }

    /// <summary>Whether the next turn has to wait for this transporter.</summary>
    public virtual bool IsActing => false;

    /// <summary>Movement of the <see cref="Carrier"/> during the most recent fixed step.</summary>
    public virtual FrameMotion Motion => default;

    /// <summary>Called when the round begins and whenever the spot gets a new obstacle.</summary>
    public virtual void Activate() { }

    /// <summary>Called between turns. Obstacles that only move between turns start here.</summary>
    public virtual void Begin() { }

    /// <summary>Stops all movement. Called when the obstacle is gone.</summary>
    public virtual void StopAll() => StopAllRoutines();

    /// <summary>
    /// Returns the initial state to send to the opponent's client before the first turn, or null if there is nothing to send.
    /// </summary>
    public virtual byte[]? GetStartData() => null;

    public virtual void SetStartData(byte[]? data) { }

    /// <summary>Returns the current position data to send to the opponent's client, or null if there is nothing to send.</summary>
    public virtual byte[]? GetTurnData() => null;

    public virtual void SetTurnData(byte[]? data) { }
}
