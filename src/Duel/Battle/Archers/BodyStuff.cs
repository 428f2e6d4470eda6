using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Gives access to the parts of an archer's body, such as hands, head and hit boxes.</summary>
public sealed class BodyStuff : Script
{
    /// <summary>Fraction of a hit's force that is applied to a fallen archer.</summary>
    private const float PushFraction = 0.5f;

    /// <summary>
    /// Maximum speed that a hit gives a fallen archer, in world units per second. Anything faster would throw them out of view.
    /// </summary>
    private const float MaxPushSpeed = 4.5f;

    private static readonly Joints standingJoints = Rig.Solve(MoveBook.Game.GetStance("stand"));

    /// <summary>The archer's side, or null outside a battle.</summary>
    public Side? Side { get; private set; }

    public required Transform Head { get; init; }

    public required Transform Hips { get; init; }

    public required Transform BowHand { get; init; }

    /// <summary>Point on the archer's back where the bow hangs while they hold a shield.</summary>
    public required Transform BowPoint { get; init; }

    /// <summary>Point where the archer holds an arrow. Its x axis is the direction of the arrow.</summary>
    public required Transform HandArrowPlace { get; init; }

    public required Transform ShieldPoint { get; init; }

    /// <summary>Point above the archer's head where chat bubbles appear.</summary>
    public required Transform SpeechPoint { get; init; }

    /// <summary>Point on the ground below the archer, even after a fall.</summary>
    public required Transform GroundPoint { get; init; }

    /// <summary>The point that bots aim at.</summary>
    public required Transform Target { get; init; }

    /// <summary>Hit boxes of the individual body parts. Hits refer to them by index.</summary>
    public required IReadOnlyList<PartDamageReceiver> PartReceivers { get; init; }

    /// <summary>Additional hit boxes: first the torso, for explosions, then the feet, for fire and ice on the ground.</summary>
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

    /// <summary>Returns a hit box from <see cref="PartReceivers"/>, or null if the index is -1.</summary>
    public PartDamageReceiver? GetPartReceiver(int partNum) => partNum < 0 ? null : PartReceivers[partNum];

    /// <summary>
    /// Enables or disables <see cref="Target"/>. While a bot searches for a trajectory, its own archer's target must be disabled, or the
    /// search would find that one.
    /// </summary>
    public void SetTargetActive(bool active) => Target.Object.SetActive(active);

    /// <summary>Moves <see cref="Target"/> to a part of the body. <see cref="HitZone.None"/> leaves it unchanged.</summary>
    public void PlaceTarget(HitZone zone)
    {
        var position = zone switch
        {
            HitZone.Head => standingJoints.Head,
            HitZone.Body => standingJoints.Chest,
            HitZone.Legs => (standingJoints.LKnee + standingJoints.RKnee) / 2,
            _ => default,
        };
        if (position != default) Target.LocalPosition = new(position * JointAnchor.Unit, 0);
    }

    /// <summary>Sets whether the archer can be hit. Disabling this also lets arrows pass through the shield.</summary>
    public void SetReceiversActive(bool active)
    {
        foreach (var receiver in Receivers) receiver.Object.SetActive(active);
        if (!active) Get<ArcherBody>()?.Shield?.LetArrowsPass();
    }

    /// <summary>Makes the archer fall or get up again. Drops the shield in both cases.</summary>
    public void GoRagdoll(bool on)
    {
        Get<ArcherBody>()?.Shield?.SetActive(false, false, ArcherShield.DefaultForce);
        Ragdoll.SetRagdolled(on);
    }

    /// <summary>Sprays particles from the point of impact, back in the direction the hit came from.</summary>
    public void ShowWound(DamageData data, int partNum)
    {
        if (GetPartReceiver(partNum) is null || !PoolController.Exists) return;
        var pools = PoolController.I;

        var direction = -(Vector2)data.ForceDirection;
        if (direction == default) direction = new(Side == Battle.Side.Right ? -1 : 1, 0); // lasers don't come from one side
        VisualParticle.SpawnToward(RoundController.I.IsDummyBattle ? pools.DummyDamage : pools.Blood, data.HitPoint, direction);
    }

    /// <summary>Pushes the whole body of a fallen archer.</summary>
    public void Push(Vector2 force)
    {
        var bones = Ragdoll.Rigidbodies;
        var velocity = force * PushFraction / bones.Sum(static bone => bone.Mass);
        if (velocity.Length() > MaxPushSpeed) velocity = Vector2.Normalize(velocity) * MaxPushSpeed;
        foreach (var bone in bones) bone.AddImpulse(velocity * bone.Mass);
    }

    /// <summary>Shows a visual effect on the archer, such as flames or ice.</summary>
    /// <param name="ailment">The effect to show.</param>
    /// <param name="seconds">Duration in seconds. By default, the effect lasts until <see cref="ActiveAilment.End"/> is called.</param>
    public ActiveAilment ShowAilment(Ailment ailment, float seconds = float.PositiveInfinity) => Figure.Wispling.Ailments.Add(ailment, seconds);

    /// <summary>Makes the archer's skeleton flash, as in an electric shock.</summary>
    public void BlinkSkeleton(float seconds) => ShowAilment(Ailment.Electrified, seconds);
}
