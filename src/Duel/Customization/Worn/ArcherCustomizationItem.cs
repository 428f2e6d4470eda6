using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>
/// Base class for hats, glasses and beards. Arrows fly through them, but knock all loose items off the archer's head. While an item is
/// worn, it is rendered by <see cref="ArcherFigure"/>.
/// </summary>
public abstract class ArcherCustomizationItem(string name, bool canDrop) : Script, IDamageReceiver, IDroppable
{
    /// <summary>Range of the impulse that throws a dropped item up and backwards, in kg·m/s along each axis.</summary>
    private const float MinPush = 1.5f, MaxPush = 3.5f;

    /// <summary>Range of a dropped item's spin in radians per second, before it is multiplied by <see cref="SpinFactor"/>.</summary>
    private const float MinSpin = 50, MaxSpin = 65;

    /// <summary>Reduces the spin of dropped items, so they tumble like paper.</summary>
    private const float SpinFactor = 0.12f;

    /// <summary>How long a dropped item stays in front of the archer before it moves behind them, in seconds.</summary>
    private const float TimeInFront = 0.3f;

    /// <summary>Z coordinate that places a dropped item behind the archer.</summary>
    private const float DepthBehind = 0.9f;

    /// <summary>The item after it has been dropped, or null while the archer is wearing it.</summary>
    private FallenItem? fallenItem;

    private BodyStuff body = null!;

    public Item Picture { get; } = Items.All[name];

    public bool CanDrop => canDrop;

    public bool IsDropped => fallenItem is not null;

    bool IDamageReceiver.DestroysArrow => false;

    bool IDamageReceiver.StopsArrow => true;

    HitSurfaceType IDamageReceiver.Surface => HitSurfaceType.Soft;

    uint IDamageReceiver.OwnerId => 0;

    uint IDamageReceiver.ReceiverId => 0;

    Transform IDamageReceiver.Transform => Transform;

    private Side Side => body.Side ?? Side.Left;

    /// <summary>Direction that the archer faces: 1 is right and -1 is left.</summary>
    private int Facing => Side == Side.Left ? 1 : -1;

    public float TakeHit(Damage amount, DamageData data, ArrowController? arrow, PostEffect? effect) => amount.Base;

    public void OnArrowHit(ArrowController arrow)
    {
        if (body.Get<ArcherBody>() is not { } archer || !archer.DropItems()) return;
        if (RoundController.I.IsMaster) MsgRouter.Send(MsgCodeName.DropHat, archer.Archer.Location);
    }

    public bool Drop()
    {
        if (!canDrop || IsDropped) return false;
        Get<Collider>()!.Enabled = false;

        var droppedObject = new SceneObject(Object.Name) { Layer = GameLayers.Bones };
        droppedObject.Transform.Position = Transform.Position;
        droppedObject.Transform.LocalAngle = Transform.LocalAngle + Transform.Parent!.LocalAngle * Facing;
        fallenItem = droppedObject.Add(new FallenItem(Picture, Facing));

        var box = Picture.Bounds;
        droppedObject.Add(new BoxCollider
        {
            Size = new Vector2(box.Width, box.Height) * Wispling.WorldHeadHeight,
            Offset = new Vector2(box.MidX * Facing, -box.MidY) * Wispling.WorldHeadHeight,
        });
        var rigidbody = droppedObject.Add<Body>();
        rigidbody.AddImpulse(new(-Facing * Rnd.Random(MinPush, MaxPush), Rnd.Random(MinPush, MaxPush)));
        rigidbody.Spin = Facing * Rnd.Random(MinSpin, MaxSpin) * SpinFactor;

        RunDelayed(TimeInFront, () =>
        {
            if (droppedObject.IsAlive()) droppedObject.Position = droppedObject.Position with { Z = DepthBehind };
        });
        return true;
    }

    /// <summary>Puts a dropped item back on the archer's head.</summary>
    public void ReturnToHead()
    {
        if (fallenItem is null) return;
        if (fallenItem.IsAlive()) fallenItem.Object.Destroy();
        fallenItem = null;
        Get<Collider>()!.Enabled = true;
    }

    /// <summary>Sets whether raycasts pass through the item, so that bots can ignore it when they plan a shot at its wearer.</summary>
    private void SetIgnoreRaycast(bool on)
    {
        if (TurnController.I.CurrentLocation.Side == Side) return;
        Object.Layer = on ? GameLayers.IgnoreRaycast : GameLayers.Hat;
    }

    protected override void OnCreated()
    {
        if (!RoundController.Exists) return;
        var obstacles = ObstaclesController.I;
        Listen(() => obstacles.IgnoreRaycastChanged += SetIgnoreRaycast, () => obstacles.IgnoreRaycastChanged -= SetIgnoreRaycast);
    }

    protected static T PutOn<T>(T item, BodyStuff body) where T : ArcherCustomizationItem
    {
        item.body = body;
        var box = item.Picture.Bounds;
        var worn = new SceneObject(item.Picture.Name, body.Head) { Layer = GameLayers.Hat };
        worn.Add(new BoxCollider
        {
            Size = new Vector2(box.Width, box.Height) * Wispling.WorldHeadHeight,
            Offset = new Vector2(box.MidX, -box.MidY) * Wispling.WorldHeadHeight,
        });
        return worn.Add(item);
    }
}
