using Kelthorn.Arrows;
using Morvek.Common;

namespace Kelthorn.Battle;

// What quests, controllers and the camera hear of the body.
public sealed partial class ArcherBody
{
    private readonly Dictionary<ArrowheadType, Action<float>> damageHandlers = [];
    private readonly Dictionary<ArrowheadType, Action> shotHandlers = [];

    /// <summary>He begins to do something while he did nothing; a shot doesn't count.</summary>
    public event Action? ActionStarted;

    public event Action<ArrowController>? ArrowShot;

    /// <summary>Every hit, with its damage.</summary>
    public event Action<float, DamageKind>? HitReceived;

    public event Action? Headshot;

    /// <param name="arrow">Only plain, cluster, laser, sword, shard, fire, ice, tesla, bomb and arc arrows are told apart.</param>
    /// <param name="handler">Hears of the damage that such an arrow has done to him, and what it has set off.</param>
    public void AddKindDamageHandler(ArrowheadType arrow, Action<float> handler) => damageHandlers[arrow] = damageHandlers.GetValueOrDefault(arrow) + handler;

    /// <param name="arrow">See <see cref="AddKindDamageHandler"/>.</param>
    /// <param name="handler">Hears when he shoots such an arrow.</param>
    public void AddKindShotHandler(ArrowheadType arrow, Action handler) => shotHandlers[arrow] = shotHandlers.GetValueOrDefault(arrow) + handler;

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
