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
/// Something on an archer's head. His figure wears it as long as it is there; an arrow flies through it and knocks it off, with all else that sits loose on
/// that head.
/// </summary>
public abstract class ArcherCustomizationItem(string name, bool canDrop) : Script, IDamageReceiver, IDroppable
{
    private const float MinPush = 1.5f, MaxPush = 3.5f, MinSpin = 50, MaxSpin = 65;

    /// <summary>What is left of the spin for a thing of paper.</summary>
    private const float SpinPart = 0.12f;

    private const float TimeInFront = 0.3f, DepthBehind = 0.9f;

    private FallenItem? fallen;
    private BodyStuff body = null!;

    public Item Picture { get; } = Items.All[name];

    public bool CanDrop => canDrop;

    public bool IsDropped => fallen is not null;

    bool IDamageReceiver.DestroysArrow => false;

    bool IDamageReceiver.StopsArrow => true;

    HitSurfaceType IDamageReceiver.Surface => HitSurfaceType.Soft;

    uint IDamageReceiver.OwnerId => 0;

    uint IDamageReceiver.ReceiverId => 0;

    Transform IDamageReceiver.Transform => Transform;

    private Side Side => body.Side ?? Side.Left;

    private int Face => Side == Side.Left ? 1 : -1;

    public float TakeHit(Damage amount, DamageData data, ArrowController? arrow, PostEffect? effect) => amount.Base;

    public void OnArrowHit(ArrowController arrow)
    {
        if (body.Get<ArcherBody>() is { } archer && archer.DropItems() && RoundController.I.IsMaster) MsgRouter.Send(MsgCodeName.DropHat, archer.Archer.Location);
    }

    public bool Drop()
    {
        if (!canDrop || IsDropped) return false;
        Get<Collider>()!.Enabled = false;
        var thing = new SceneObject(Object.Name) { Layer = GameLayers.Bones };
        thing.Transform.Position = Transform.Position;
        thing.Transform.LocalAngle = Transform.LocalAngle + Transform.Parent!.LocalAngle * Face;
        fallen = thing.Add(new FallenItem(Picture, Face));
        var box = Picture.Bounds;
        thing.Add(new BoxCollider { Size = new Vector2(box.Width, box.Height) * Wispling.WorldHead, Offset = new Vector2(box.MidX * Face, -box.MidY) * Wispling.WorldHead });
        var mass = thing.Add<Body>();
        mass.AddImpulse(new(-Face * Rnd.Random(MinPush, MaxPush), Rnd.Random(MinPush, MaxPush)));
        mass.Spin = Face * Rnd.Random(MinSpin, MaxSpin) * SpinPart;
        RunDelayed(TimeInFront, () =>
        {
            if (thing.IsAlive()) thing.Position = thing.Position with { Z = DepthBehind };
        });
        return true;
    }

    public void ReturnToHead()
    {
        if (fallen is null) return;
        if (fallen.IsAlive()) fallen.Object.Destroy();
        fallen = null;
        Get<Collider>()!.Enabled = true;
    }

    /// <summary>Bots look for a way through what their target wears.</summary>
    private void SetIgnoreRaycast(bool on)
    {
        if (TurnController.I.CurrentLocation.Side != Side) Object.Layer = on ? GameLayers.IgnoreRaycast : GameLayers.Hat;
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
        worn.Add(new BoxCollider { Size = new Vector2(box.Width, box.Height) * Wispling.WorldHead, Offset = new Vector2(box.MidX, -box.MidY) * Wispling.WorldHead });
        return worn.Add(item);
    }
}
