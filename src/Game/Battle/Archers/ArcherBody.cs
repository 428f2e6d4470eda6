using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Customization;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>What one sees of an archer, and what can be hit. It does one thing at a time.</summary>
public sealed class ArcherBody : Script
{
    /// <summary>He begins to do something while he did nothing; a shot doesn't count.</summary>
    public event Action? ActionStarted;

    public event Action<ArrowController>? ArrowShot;

    /// <summary>Every hit, with its damage.</summary>
    public event Action<float, DamageKind>? HitReceived;

    public event Action? Headshot;

    public Archer Archer { get; private set; } = null!;

    public ArcherControllerKind ControllerKind { get; private set; }

    public BodyStuff Stuff => Get<BodyStuff>()!;

    public ArrowFactory ArrowFactory { get; private set; } = null!;

    public ArcherBow Bow => Archer.Bow;

    public ArcherShield? Shield { get; private set; }

    /// <summary>Does nothing else and is alive: he can act.</summary>
    public bool IsReady => true;

    public Vector2 Position => Transform.Position.XY();

    /// <summary>1 to the right, -1 to the left.</summary>
    public float Facing => Archer.Side == Side.Left ? 1 : -1;

    /// <summary>Something has come over him while he aimed.</summary>
    public bool AimInterrupted { get; private set; }

    /// <summary>Of the arrow in his hand or on the bow.</summary>
    public Vector3 ArrowPosition => Stuff.HandArrowPlace.Position;

    /// <summary>Once, after he has been put where he stands.</summary>
    public void Construct(Archer archer, ArcherControllerKind kind) => (Archer, ControllerKind) = (archer, kind);

    public void BeginAim() { }

    public void PullAim(float aim, float pull) { }

    /// <summary>Without a shot.</summary>
    public void EndAim() { }

    public void Shoot() { }

    /// <summary>He is back to standing.</summary>
    public void ResetAimState() { }

    /// <summary>While an arrow flies at him he moves in fixed steps, so that both players' games see it hit the same place.</summary>
    public void SetPhysicsUpdate(bool on) { }

    public void ChangeArrow(ArrowheadType previous) { }

    public void TakeArrow() { }

    public void SkipTurn() { }

    public void DropShield() { }

    public void SetShieldPose(bool on) { }

    public void RestoreShield() { }

    public void ReactToDischarge() { }

    public void ReactToShieldHit(DamageKind kind) { }

    /// <summary>What has fallen off his head is there again.</summary>
    public void ReturnItemsToHead() { }

    /// <summary>The arrow leaves the bow.</summary>
    public void RaiseArrowShot() => ArrowShot.Raise(ArrowFactory.CurrentArrow!);

    /// <summary>He is hit.</summary>
    public void RaiseKindDamage(float amount, DamageKind kind)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(HitReceived)) Guarded(() => handler(amount, kind));
    }

    /// <summary>For arrows that deal with a hit on the head themselves.</summary>
    public void ReportHeadshot() => Headshot.Raise();

    internal void NoteAction() => ActionStarted.Raise();

    public void SetFlagVisible(bool visible) { }
}
