using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Tools.Duels;

/// <summary>Shoots like a person with a steady hand: knows the way of the arrow, and errs by some degrees.</summary>
internal sealed class Marksman : ArcherController
{
    private const float AimTime = 0.8f;
    private const float TargetHeight = 1.2f;

    private float error;

    /// <param name="setup">How far his aim errs, in degrees, as a float.</param>
    public override void Setup(object setup)
    {
        error = (float)setup;
        var turns = TurnController.I;
        Listen(() => turns.ArcherSwitched += OnSwitched, () => turns.ArcherSwitched -= OnSwitched);
        Listen(() => turns.PostEffectEnded += OnPostEffectEnded, () => turns.PostEffectEnded -= OnPostEffectEnded);
        Listen(() => turns.TurnStarted += OnTurnStarted, () => turns.TurnStarted -= OnTurnStarted);
        Listen(() => turns.TurnTimedOut += OnTimedOut, () => turns.TurnTimedOut -= OnTimedOut);
    }

    private void OnSwitched(Location shooter)
    {
        Archer.Body.SetPhysicsUpdate(false);
        if (shooter == Archer.Location)
        {
            Archer.OnTurnBegin();
            return;
        }
        Archer.Body.ReturnItemsToHead();
        if (Archer.Body.Shield is not null) Archer.Body.SetShieldPose(true);
    }

    private void OnPostEffectEnded(Location shooter)
    {
        if (shooter != Archer.Location || Archer.IsDead) return;
        if (Archer.Body.Shield is { IsRaised: true }) Archer.Body.DropShield();
        else Archer.Body.TakeArrow();
    }

    private void OnTurnStarted(Location shooter)
    {
        if (shooter == Archer.Location) StartRoutine(Shoot());
    }

    private void OnTimedOut(Location shooter)
    {
        if (shooter == Archer.Location) Archer.SkipTurn();
    }

    private IEnumerator Shoot()
    {
        float aim = FindAim() + Spread() * error / 180;
        Archer.Notifier.BeginAim();
        for (float time = 0; time < AimTime; time += Time.Delta)
        {
            Archer.Notifier.PullAim(aim, time / AimTime);
            yield return null;
        }
        Archer.Notifier.Shoot(aim, 1);
        Archer.EndTurn(skipped: false);
        TurnController.I.OnShotDone();
    }

    /// <summary>The flattest aim that reaches the rival's body.</summary>
    private float FindAim()
    {
        float force = Archer.Bow.ForceStat, gravity = PlayTerms.I.GetGravity(), wind = PlayTerms.I.GetWind() * ArrowFlight.WindScale;
        var target = RoundController.I.GetCurrentTargetArcher().Body.Position + new Vector2(0, TargetHeight) - Archer.Body.Position;
        bool toRight = target.X > 0;
        var bow = toRight ? SettingsProvider.GetAimPoints().Points : SettingsProvider.GetAimPoints().GetMirroredPoints();
        for (float aim = 0.5f; aim < 0.9f; aim += 0.002f)
        {
            var way = target - (Vector2)bow[(int)MathF.Round(aim * (bow.Count - 1))];
            float angle = MathUtils.AimToAngle(aim, toRight).ToRadians();
            if (HeightAt(way.X, force, angle, gravity, wind) >= way.Y) return aim;
        }
        return 0.75f;
    }

    /// <summary>Of the arrow when it has come that far; far below if it never does.</summary>
    private static float HeightAt(float x, float speed, float angle, float gravity, float wind)
    {
        for (float time = 0; time < 6; time += 0.01f)
        {
            var at = MathUtils.GetTrajectoryOffset(speed, time, angle, gravity, wind);
            if (MathF.Abs(at.X) >= MathF.Abs(x)) return at.Y;
        }
        return float.MinValue;
    }

    /// <summary>About -1 to 1, seldom more.</summary>
    private static float Spread() => (Rnd.Value + Rnd.Value + Rnd.Value - 1.5f) * 2;
}
