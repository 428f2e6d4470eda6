using System.Numerics;
using Kelthorn.Arrows;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Decides what the battle's camera does: one mode at a time, and each request replaces the former one.</summary>
public sealed class CameraBehavior : Script
{
    /// <summary>Refuses new requests; the present mode goes on.</summary>
    public bool IsLocked { get; set; }

    /// <param name="archer">Who comes into view.</param>
    /// <param name="transitional">Asked in each frame until it is true.</param>
    /// <param name="final">Called on arrival.</param>
    public void MoveTo(ArcherBody archer, Func<bool>? transitional, Action? final)
    {
        transitional?.Invoke();
        final?.Invoke();
    }

    public void FocusArcher(ArcherBody body) { }

    /// <param name="arrow">That has just been shot.</param>
    /// <param name="target">The side that it flies to.</param>
    /// <param name="impactPoint">Where it will come down.</param>
    /// <param name="apexHeight">How far above its start it will rise.</param>
    public void FollowArrow(ArrowController arrow, Side target, Vector2 impactPoint, float apexHeight) { }

    /// <summary>The arrow has come to an end.</summary>
    /// <param name="kind">Always 0.</param>
    public void OnArrowEnded(byte kind) { }

    /// <param name="zoomedOut">From further away.</param>
    public void ShowAim(Archer archer, bool zoomedOut) { }

    /// <summary>Calls back once, as soon as no mode runs.</summary>
    public void WhenIdle(Action action) => action();

    public void TimedZoom(float factor, Action? final) => final?.Invoke();

    /// <summary>Frames both sides of a duel.</summary>
    public void SetFightState() { }

    /// <summary>Frames the place of the doll shooter.</summary>
    public void SetShooterState() { }
}
