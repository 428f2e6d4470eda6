using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;
using Morvek.Common.Pool;

namespace Kelthorn.Arrows;

/// <summary>A flash of lightning from a tesla arrow. It strikes its target a moment after it has become visible.</summary>
public sealed class TeslaDischarge : PaperDrawable, IPoolable
{
    /// <summary>Time between the beginning of the flash and the strike, in seconds.</summary>
    private const float StrikeDelay = 0.1f;

    /// <summary>How long the lightning is visible, in seconds.</summary>
    private const float LifeTime = 0.45f;

    private float radius;
    private Collider? target;

    /// <summary>Called when the lightning strikes. Null if there is no target or the strike is over.</summary>
    private Action<Collider>? strike;

    /// <summary>When the flash began, on the shot clock.</summary>
    private float startedAt;

    /// <summary>When the flash began, in game time.</summary>
    private float seenSince;

    private static float ShotTime => ShotTimerController.I.FixedElapsed;

    public static TeslaDischarge Create(Transform parent) => new SceneObject(nameof(TeslaDischarge), parent).Add<TeslaDischarge>();

    /// <summary>Shows the lightning and strikes a target.</summary>
    /// <param name="reach">Range of the lightning, in world units.</param>
    /// <param name="position">Start of the lightning.</param>
    /// <param name="found">The target, or null to show the lightning without a strike.</param>
    /// <param name="onStrike">Called with the target at the moment of the strike, unless the target is gone by then.</param>
    public void Discharge(float reach, Vector2 position, Collider? found, Action<Collider> onStrike)
    {
        SoundManager.PlaySound("TeslaEffect", position.To_XYz(0));
        radius = reach;
        startedAt = ShotTime;
        seenSince = Time.Now;
        target = found;
        strike = onStrike;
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
        int flicker = (int)((Time.Now - seenSince) / 0.05f);        // the lightning changes its shape every 0.05 seconds
        var end = target.IsAlive() ? (target.Transform.Position - Transform.Position).XY() : default;
        Impact.Discharge(paper, default, radius * Style.Unit, target is null ? null : end.OnCanvas(), flicker);
    }

    private void Strike()
    {
        var onStrike = strike!;
        Forget();
        if (ActorsCounter.Counts(this) && target is { Enabled: true } && target.IsAlive()) onStrike(target);
    }

    /// <summary>Cancels the strike, if there is one, and lets the turn continue.</summary>
    private void Forget()
    {
        strike = null;
        ActorsCounter.Leave(this);
    }
}
