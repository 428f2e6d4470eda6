using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Flies by under a balloon. What is in it works for whoever hits it.</summary>
public sealed class BonusBox : BonusPickup
{
    public const string Template = ObstaclesController.LayoutFolder + "Bonuses/BonusBox";

    private const float Size = 58, OpeningTime = 1.1f;

    /// <summary>From the middle of the box to that of box and balloon, and the size of both; in parts of <see cref="Size"/>.</summary>
    private const float Middle = 1.1f, Width = 1.2f, Height = 3.3f;

    /// <summary>How far the balloon gets once it carries nothing, in canvas units.</summary>
    private const float Rise = 900;

    private const string LeaveWord = "LEAVE";

    private BonusEffect effect = null!;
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

    /// <summary>It is at the end of its way. The game that decides the turn says when it is gone: the other one could still have it hit.</summary>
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

    /// <summary>The balloon is free, and the sign goes to the one on whom it works.</summary>
    private void ShowOpening(Archer? target)
    {
        var (sign, lean) = (effect.Sign, GetLean());
        var way = target is null ? default : (target.Body.Stuff.Hips.Position - Transform.Position).XY().OnCanvas();
        VisitorView.Show(Transform.Position, OpeningTime, (paper, part) =>
        {
            Obstacles.Balloon(paper, new(lean * Rise * part * part, -Size * 2.1f - Rise * part * part), Size);
            float gone = Ease.Smooth(part), size = Size * (1 + 0.7f * MathF.Sin(part * MathF.PI)) * (1 - part * part * part);
            Obstacles.BonusCrate(paper, Shape.Mul(way, gone), size, sign);
        }, order: 1);
    }

    private static float GetLean() => 0.5f * PlayTerms.Breeze + 0.25f * MathF.Sin(Time.Now * 1.7f);

    private sealed class View : PaperDrawable
    {
        public required BonusBox Box { get; init; }

        protected override void Draw(Paper paper) => Obstacles.BonusBox(paper, default, Size, GetLean(), Box.effect.Sign);
    }
}
