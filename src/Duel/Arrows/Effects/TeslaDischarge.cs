using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;
using Morvek.Common.Pool;

namespace Kelthorn.Arrows;

/// <summary>Lightning out of a tesla arrow. Whom it finds it strikes a moment after one has seen it.</summary>
public sealed class TeslaDischarge : PaperDrawable, IPoolable
{
    private const float StrikeDelay = 0.1f, LifeTime = 0.45f;

    private float radius, startedAt, seenSince;
    private Collider? target;
    private Action<Collider>? strike;

    private static float ShotTime => ShotTimerController.I.FixedElapsed;

    public static TeslaDischarge Create(Transform parent) => new SceneObject(nameof(TeslaDischarge), parent).Add<TeslaDischarge>();

    /// <param name="reach">How far it goes.</param>
    /// <param name="position">Where it begins.</param>
    /// <param name="found">What it strikes, if there is anything.</param>
    /// <param name="onStrike">Then, if that is still there.</param>
    public void Discharge(float reach, Vector2 position, Collider? found, Action<Collider> onStrike)
    {
        SoundManager.PlaySound("TeslaEffect", position.To_XYz(0));
        (radius, startedAt, seenSince, target, strike) = (reach, ShotTime, Time.Now, found, onStrike);
        Transform.Position = position.To_XYz(0);
        if (found is not null) ActorsCounter.I.Add(this);
        else strike = null;
    }

    public void Reinit() => Object.SetActive(true);

    public void CleanUp() => Object.SetActive(false);

    public bool IsExist() => this.IsAlive();

    protected override void OnFixedStep()
    {
        if (strike is not null && ShotTime - startedAt > StrikeDelay - Time.FixedDelta / 2) Strike();
    }

    protected override void OnFrame()
    {
        if (strike is null && Time.Now - seenSince > LifeTime) PoolController.I.TeslaDischarges.Release(this);
    }

    protected override void OnDisabled() => Forget();

    protected override void Draw(Paper paper)
    {
        int beat = (int)((Time.Now - seenSince) / 0.05f);
        var to = target.IsAlive() ? (target.Transform.Position - Transform.Position).XY() : default;
        Impact.Discharge(paper, default, radius * Style.Unit, target is null ? null : to.OnCanvas(), beat);
    }

    private void Strike()
    {
        var now = strike!;
        Forget();
        if (ActorsCounter.Counts(this) && target is { Enabled: true } && target.IsAlive()) now(target);
    }

    private void Forget()
    {
        strike = null;
        ActorsCounter.Leave(this);
    }
}
