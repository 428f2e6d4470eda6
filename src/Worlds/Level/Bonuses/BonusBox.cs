using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>A box that flies past under a balloon. The archer who hits it triggers its <see cref="BonusEffect"/>.</summary>
public sealed class BonusBox : BonusPickup
{
    public const string Template = ObstaclesController.LayoutFolder + "Bonuses/BonusBox";

    /// <summary>Size of the box without its balloon, in canvas units.</summary>
    private const float Size = 58;

    /// <summary>Duration of the animation after a hit, in seconds.</summary>
    private const float OpeningTime = 1.1f;

    /// <summary>
    /// Height of the hit box's centre above the box, as a multiple of <see cref="Size"/>. The hit box includes the balloon.
    /// </summary>
    private const float Middle = 1.1f;

    /// <summary>Width of the hit box, as a multiple of <see cref="Size"/>.</summary>
    private const float Width = 1.2f;

    /// <summary>Height of the hit box, as a multiple of <see cref="Size"/>.</summary>
    private const float Height = 3.3f;

    /// <summary>How far the balloon rises after it has lost the box, in canvas units.</summary>
    private const float Rise = 900;

    /// <summary>Name of the message that removes the box from the opponent's game.</summary>
    private const string LeaveWord = "LEAVE";

    private BonusEffect effect = null!;

    /// <summary>Whether the box has reached the end of its route.</summary>
    private bool hasLeft;

    public static BonusBox Create() => Templates.Create(Template)!.Get<BonusBox>()!;

    public static SceneObject Build(Transform? parent)
    {
        const float unit = Size / Style.Unit;
        var box = new SceneObject(nameof(BonusBox), parent) { Layer = GameLayers.Obstacle };
        box.Add(new BoxCollider { Size = new(Width * unit, Height * unit), Offset = new(0, Middle * unit) });
        box.Add(new View { Box = box.Add<BonusBox>() });
        return box;
    }

    /// <summary>
    /// Called when the box has reached the end of its route. The box stays until the authoritative game removes it, because an arrow may
    /// still hit it in that game.
    /// </summary>
    public void Leave() => hasLeft = true;

    public override void OnMessage(string name, byte[]? data)
    {
        if (name == LeaveWord) Remove();
    }

    public void Init(BonusEffectType type) => effect = BonusEffect.Create(type, ConfigProvider.GetBonusParams(type));

    protected override void OnFixedStep()
    {
        if (!hasLeft || IsTaken || !RoundController.I.LetsThingsHappen) return;
        MsgRouter.Send(MsgCodeName.MessageToObstacle, new MsgToObstData(Id, LeaveWord, null));
        Remove();
    }

    protected override void GiveTo(Archer winner)
    {
        SoundManager.PlaySound("BpRewardUnlock", Transform.Position);
        ShowOpening(effect.FindTarget(winner));
        effect.Apply(winner, Id);
    }

    /// <summary>Shows the balloon rising and the box flying to the affected archer.</summary>
    /// <param name="target">The affected archer, or null if the box should stay at its position.</param>
    private void ShowOpening(Archer? target)
    {
        var sign = effect.Sign;
        float lean = GetLean();
        var way = target is null ? default : (target.Body.Stuff.Hips.Position - Transform.Position).XY().OnCanvas();

        VisitorView.Show(Transform.Position, OpeningTime, (paper, part) =>
        {
            Obstacles.Balloon(paper, new(lean * Rise * part * part, -Size * 2.1f - Rise * part * part), Size);
            // The box grows at first and then shrinks to nothing.
            float gone = Ease.Smooth(part);
            float size = Size * (1 + 0.7f * MathF.Sin(part * MathF.PI)) * (1 - part * part * part);
            Obstacles.BonusCrate(paper, Shape.Mul(way, gone), size, sign);
        }, order: 1);
    }

    /// <summary>Returns how far the balloon leans to the right. Negative values mean that it leans to the left.</summary>
    private static float GetLean() => 0.5f * PlayTerms.Breeze + 0.25f * MathF.Sin(Time.Now * 1.7f);

    private sealed class View : PaperDrawable
    {
        public required BonusBox Box { get; init; }

        protected override void Draw(Paper paper) => Obstacles.BonusBox(paper, default, Size, GetLean(), Box.effect.Sign);
    }
}
