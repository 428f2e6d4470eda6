using Kelthorn.Arrows;
using Morvek.Common;

namespace Kelthorn.Battle;

// Events for quests, controllers, bots and the HUD.
public sealed partial class ArcherBody
{
    private readonly Dictionary<ArrowheadType, Action<float>> damageHandlers = [];
    private readonly Dictionary<ArrowheadType, Action> shotHandlers = [];

    /// <summary>Raised when an idle archer starts any action other than a shot, such as reacting to a hit.</summary>
    public event Action? ActionStarted;

    /// <summary>Raised when the archer is in view and ready to shoot. Also raised if the selected arrow type has run out.</summary>
    public event Action? ReadyToShoot;

    /// <summary>Raised when the archer reaches for an arrow of a type that has run out.</summary>
    public event Action? ArrowUnavailable;

    /// <summary>Raised when the damage of one of the archer's arrow types has changed.</summary>
    public event Action<ArrowheadType>? ArrowDamageChanged;

    public event Action<ArrowController>? ArrowShot;

    /// <summary>Raised for every hit on the archer, with its damage and source.</summary>
    public event Action<float, DamageKind>? HitReceived;

    public event Action? Headshot;

    /// <summary>Raised when a hit kills the archer.</summary>
    public event Action? Dying;

    /// <summary>Registers a callback for damage that this archer takes from the given arrow type.</summary>
    /// <param name="arrow">
    /// The arrow type to listen for: Empty, Cluster, Laser, Sword, Shard, Fire, Ice, Tesla, Bomb or Arc. Damage from other types isn't
    /// reported.
    /// </param>
    /// <param name="handler">Called with the damage of each hit. This includes after-effects, such as fire and explosions.</param>
    public void AddKindDamageHandler(ArrowheadType arrow, Action<float> handler) => damageHandlers[arrow] = damageHandlers.GetValueOrDefault(arrow) + handler;

    /// <summary>Registers a callback for this archer's shots with the given arrow type.</summary>
    /// <param name="arrow">The arrow type to listen for.</param>
    /// <param name="handler">Called just before such an arrow leaves the bow.</param>
    public void AddKindShotHandler(ArrowheadType arrow, Action handler) => shotHandlers[arrow] = shotHandlers.GetValueOrDefault(arrow) + handler;

    internal void RaiseReadyToShoot() => ReadyToShoot.Raise();

    internal void RaiseArrowUnavailable() => ArrowUnavailable.Raise();

    internal void RaiseArrowDamageChanged(ArrowheadType type) => ArrowDamageChanged.Raise(type);

    internal void RaiseDying() => Dying.Raise();

    /// <summary>Raises <see cref="ArrowShot"/> and calls the shot handlers. Must be called just before the arrow leaves the bow.</summary>
    public void RaiseArrowShot()
    {
        var arrow = ArrowFactory.CurrentArrow!;
        ArrowShot.Raise(arrow);
        shotHandlers.GetValueOrDefault(arrow.ArrowType).Raise();
    }

    /// <summary>Raises <see cref="HitReceived"/> and calls the damage handlers for the arrow type that caused the hit.</summary>
    public void RaiseKindDamage(float amount, DamageKind kind)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(HitReceived)) RunGuarded(() => handler(amount, kind));
        if (kind.GetArrowType() is { } arrow) damageHandlers.GetValueOrDefault(arrow).Raise(amount);
    }
}
