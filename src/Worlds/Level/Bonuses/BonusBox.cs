using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// A box that floats across the level under a balloon. An archer who hits the box triggers its <see cref="BonusEffect"/>.
/// </summary>
public sealed class BonusBox : BonusPickup
{
    public const string Template = ObstaclesController.LayoutFolder + "Bonuses/BonusBox";

    /// <summary>Size of the box without its balloon, in canvas units.</summary>
    private const float Size = 58;

    /// <summary>Duration of the opening animation after a hit, in seconds.</summary>
    private const float OpeningTime = 1.1f;

    /// <summary>
    /// Vertical offset of the hit box's centre from the box, as a multiple of <see cref="Size"/>. The hit box includes the balloon.
    /// </summary>
    private const float HitBoxOffset = 1.1f;

    /// <summary>Width of the hit box, as a multiple of <see cref="Size"/>.</summary>
    private const float HitBoxWidth = 1.2f;

    /// <summary>Height of the hit box, as a multiple of <see cref="Size"/>.</summary>
    private const float HitBoxHeight = 3.3f;

    /// <summary>How far the balloon rises after releasing the box, in canvas units.</summary>
    private const float RiseHeight = 900;

    /// <summary>Name of the message that removes the box from the opponent's client.</summary>
    private const string LeaveMessage = "LEAVE";

    private BonusEffect effect = null!;

    /// <summary>Whether the box has reached the end of its route across the level.</summary>
    private bool hasReachedEnd;

    public static BonusBox Create() => Templates.Create(Template)!.Get<BonusBox>()!;

    public static SceneObject Build(Transform? parent)
    {
        const float unit = Size / Style.WorldUnit;
        var box = new SceneObject(nameof(BonusBox), parent) { Layer = GameLayers.Obstacle };
        box.Add(new BoxCollider { Size = new(HitBoxWidth * unit, HitBoxHeight * unit), Offset = new(0, HitBoxOffset * unit) });
        box.Add(new View { Box = box.Add<BonusBox>() });
        return box;
    }

    /// <summary>
    /// Called when the box has reached the end of its route. The box stays until the authoritative client removes it, because an arrow may
    /// still hit it there.
    /// </summary>
    public void OnRouteEnded() => hasReachedEnd = true;

    public override void OnMessage(string name, byte[]? data)
    {
        if (name == LeaveMessage) Remove();
    }

    public void Init(BonusEffectType type) => effect = BonusEffect.Create(type, ConfigProvider.GetBonusParams(type));

    protected override void OnFixedStep()
    {
        if (!hasReachedEnd || IsRemoved || !RoundController.I.AllowsGameEvents) return;
        MsgRouter.Send(MsgCodeName.MessageToObstacle, new MsgToObstData(Id, LeaveMessage, null));
        Remove();
    }

    protected override void GiveTo(Archer winner)
    {
        SoundManager.PlaySound("BpRewardUnlock", Transform.Position);
        ShowOpening(effect.FindTarget(winner));
        effect.Apply(winner, Id);
    }

    /// <summary>Plays the opening animation, in which the balloon rises and the box flies to the affected archer.</summary>
    /// <param name="target">The affected archer, or null if the box should stay at its position.</param>
    private void ShowOpening(Archer? target)
    {
        var icon = effect.Icon;
        float lean = GetLean();
        var targetOffset = target is null ? default : (target.Body.Stuff.Hips.Position - Transform.Position).XY().ToCanvas();

        TimedDrawing.Show(Transform.Position, OpeningTime, (paper, progress) =>
        {
            Obstacles.Balloon(paper, new(lean * RiseHeight * progress * progress, -Size * 2.1f - RiseHeight * progress * progress), Size);
            // The box grows at first and then shrinks to nothing.
            float flightProgress = Ease.Smooth(progress);
            float size = Size * (1 + 0.7f * MathF.Sin(progress * MathF.PI)) * (1 - progress * progress * progress);
            Obstacles.BonusCrate(paper, Shape.Mul(targetOffset, flightProgress), size, icon);
        }, order: 1);
    }

    /// <summary>Returns how far the balloon currently leans in the wind, from -1 (left) to 1 (right).</summary>
    private static float GetLean() => 0.5f * (LevelController.I.Background?.State.Wind ?? 0) + 0.25f * MathF.Sin(Time.WrappedNow * 1.7f);

    private sealed class View : PaperDrawable
    {
        public required BonusBox Box { get; init; }

        protected override void Draw(Paper paper) => Obstacles.BonusBox(paper, default, Size, GetLean(), Box.effect.Icon);
    }
}
