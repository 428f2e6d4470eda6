using Kelthorn.Arrows;
using Morvek.Common;

namespace Kelthorn.Battle;

// What quests, controllers, the camera and the player's panel hear of the body.
public sealed partial class ArcherBody
{
    private readonly Dictionary<ArrowheadType, Action<float>> damageHandlers = [];
    private readonly Dictionary<ArrowheadType, Action> shotHandlers = [];

    /// <summary>He begins to do something while he did nothing; a shot doesn't count.</summary>
    public event Action? ActionStarted;

    /// <summary>His turn has come, and he is in view, with an arrow on his bow or without.</summary>
    public event Action? ReadyToShoot;

    /// <summary>He has reached for an arrow of a kind that is used up.</summary>
    public event Action? ArrowMissed;

    /// <summary>Such an arrow of his would do more now, or less.</summary>
    public event Action<ArrowheadType>? ArrowDamageChanged;

    public event Action<ArrowController>? ArrowShot;

    /// <summary>Every hit, with its damage.</summary>
    public event Action<float, DamageKind>? HitReceived;

    public event Action? Headshot;

    /// <summary>This hit ends it.</summary>
    public event Action? Dying;

    /// <param name="arrow">Only plain, cluster, laser, sword, shard, fire, ice, tesla, bomb and arc arrows are told apart.</param>
    /// <param name="handler">Hears of the damage that such an arrow has done to him, and what it has set off.</param>
    public void AddKindDamageHandler(ArrowheadType arrow, Action<float> handler) => damageHandlers[arrow] = damageHandlers.GetValueOrDefault(arrow) + handler;

    /// <param name="arrow">See <see cref="AddKindDamageHandler"/>.</param>
    /// <param name="handler">Hears when he shoots such an arrow.</param>
    public void AddKindShotHandler(ArrowheadType arrow, Action handler) => shotHandlers[arrow] = shotHandlers.GetValueOrDefault(arrow) + handler;

    internal void RaiseReadyToShoot() => ReadyToShoot.Raise();

    internal void RaiseArrowMissed() => ArrowMissed.Raise();

    internal void RaiseArrowDamageChanged(ArrowheadType type) => ArrowDamageChanged.Raise(type);

    internal void RaiseDying() => Dying.Raise();

    /// <summary>The arrow leaves the bow.</summary>
    public void RaiseArrowShot()
    {
        var arrow = ArrowFactory.CurrentArrow!;
        ArrowShot.Raise(arrow);
        shotHandlers.GetValueOrDefault(arrow.ArrowType).Raise();
    }

    /// <summary>He is hit.</summary>
    public void RaiseKindDamage(float amount, DamageKind kind)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(HitReceived)) Guarded(() => handler(amount, kind));
        if (kind.GetArrowType() is { } arrow) damageHandlers.GetValueOrDefault(arrow).Raise(amount);
    }
}
