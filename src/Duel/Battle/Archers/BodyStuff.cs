using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Knows where everything on an archer's body is: hands, head, back, hit boxes.</summary>
public sealed class BodyStuff : Script
{
    private const float PushPart = 0.5f;

    /// <summary>Harder blows would throw him out of the picture.</summary>
    private const float FastestPush = 4.5f;

    private static readonly Joints standing = Rig.Solve(MoveBook.Game.Stance("stand"));

    /// <summary>Nothing for an archer outside a battle.</summary>
    public Side? Side { get; private set; }

    public required Transform Head { get; init; }

    public required Transform Hips { get; init; }

    public required Transform BowHand { get; init; }

    /// <summary>On his back, where the bow hangs while he holds a shield.</summary>
    public required Transform BowPoint { get; init; }

    /// <summary>Where an arrow is that he holds; it points along x.</summary>
    public required Transform HandArrowPlace { get; init; }

    public required Transform ShieldPoint { get; init; }

    /// <summary>Where his words appear.</summary>
    public required Transform SpeechPoint { get; init; }

    /// <summary>The ground below him, wherever he has fallen.</summary>
    public required Transform Footing { get; init; }

    /// <summary>What bots aim at.</summary>
    public required Transform Target { get; init; }

    public required IReadOnlyList<PartDamageReceiver> PartReceivers { get; init; }

    /// <summary>What explosions hit, then his feet.</summary>
    public required IReadOnlyList<BodyDamageReceiver> BodyReceivers { get; init; }

    public IEnumerable<BodyDamageReceiver> Receivers => PartReceivers.Concat(BodyReceivers);

    public ArcherRagdoll Ragdoll => Get<ArcherRagdoll>()!;

    private ArcherFigure Figure => Get<ArcherFigure>()!;

    public void Bind(Archer archer)
    {
        Side = archer.Side;
        for (int i = 0; i < PartReceivers.Count; i++) PartReceivers[i].Bind(archer, i);
        foreach (var receiver in BodyReceivers) receiver.Bind(archer);
    }

    /// <summary>Nothing for -1.</summary>
    public PartDamageReceiver? GetPartReceiver(int partNum) => partNum < 0 ? null : PartReceivers[partNum];

    /// <summary>Bots hide their own while they look for a way to the other's.</summary>
    public void SetTargetActive(bool active) => Target.Object.SetActive(active);

    /// <summary>None leaves it where it is.</summary>
    public void PlaceTarget(HitZone zone)
    {
        var at = zone switch
        {
            HitZone.Head => standing.Head,
            HitZone.Body => standing.Chest,
            HitZone.Legs => (standing.LKnee + standing.RKnee) / 2,
            _ => default,
        };
        if (at != default) Target.LocalPosition = new(at * JointAnchor.Unit, 0);
    }

    /// <summary>Whether he can be hit.</summary>
    public void SetReceiversActive(bool active)
    {
        foreach (var receiver in Receivers) receiver.Object.SetActive(active);
        if (!active) Get<ArcherBody>()?.Shield?.LetArrowsPass();
    }

    /// <summary>He also lets go of his shield.</summary>
    public void GoRagdoll(bool on)
    {
        Get<ArcherBody>()?.Shield?.SetActive(false, false, ArcherShield.DefaultForce);
        Ragdoll.SetRagdolled(on);
    }

    /// <summary>Something flies out of a wound, back the way that the hit came.</summary>
    public void ShowWound(DamageData data, int partNum)
    {
        if (GetPartReceiver(partNum) is null || !PoolController.Exists) return;
        var pools = PoolController.I;
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(-data.ForceDirection.Y, -data.ForceDirection.X));
        VisualParticle.SpawnRotated(RoundController.I.IsDummyBattle ? pools.DummyDamage : pools.Blood, data.HitPoint, turn);
    }

    /// <summary>Pushes the whole body while it falls freely.</summary>
    public void Push(Vector2 force)
    {
        var bones = Ragdoll.Rigidbodies;
        var speed = force * PushPart / bones.Sum(static bone => bone.Mass);
        if (speed.Length() > FastestPush) speed = Vector2.Normalize(speed) * FastestPush;
        foreach (var bone in bones) bone.AddImpulse(speed * bone.Mass);
    }

    /// <summary>Shows what has befallen him.</summary>
    /// <param name="ailment">What it is.</param>
    /// <param name="seconds">How long; else until it is ended.</param>
    public ActiveAilment ShowAilment(Ailment ailment, float seconds = float.PositiveInfinity) => Figure.Wispling.Ailments.Add(ailment, seconds);

    /// <summary>Light runs through him: one sees his bones again and again.</summary>
    public void BlinkSkeleton(float seconds) => ShowAilment(Ailment.Electrified, seconds);
}
