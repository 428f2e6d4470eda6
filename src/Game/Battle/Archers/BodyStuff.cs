using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Knows where everything on an archer's body is: hands, head, back, hit boxes.</summary>
public sealed class BodyStuff : Script
{
    /// <summary>Nothing for an archer outside a battle.</summary>
    public Side? Side { get; private set; }

    public required Transform Head { get; init; }

    public required Transform Hips { get; init; }

    public required Transform BowHand { get; init; }

    /// <summary>On his back, where the bow hangs while he holds a shield.</summary>
    public required Transform BowPoint { get; init; }

    /// <summary>Where the string hand holds an arrow. It points to the right of this.</summary>
    public required Transform HandArrowPlace { get; init; }

    public required Transform ShieldPoint { get; init; }

    /// <summary>Where his words appear.</summary>
    public required Transform SpeechPoint { get; init; }

    /// <summary>What bots aim at.</summary>
    public required Transform Target { get; init; }

    public required IReadOnlyList<PartDamageReceiver> PartReceivers { get; init; }

    public required IReadOnlyList<BodyDamageReceiver> BodyReceivers { get; init; }

    /// <summary>Nothing for -1.</summary>
    public PartDamageReceiver? GetPartReceiver(int partNum) => partNum < 0 ? null : PartReceivers[partNum];

    public void SetTargetActive(bool active) => Target.Object.SetActive(active);

    public void PlaceTarget(HitZone zone) { }

    /// <summary>Whether he can be hit.</summary>
    public void SetReceiversActive(bool active) { }

    public void GoRagdoll(bool on) { }

    public void Push(Vector2 force) { }
}
