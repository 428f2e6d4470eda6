using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Group of identical icons for a status effect, one for each remaining turn.</summary>
public sealed class EffectIconsController : Script
{
    /// <summary>Width of a group of icons, in canvas units.</summary>
    public const float Width = 96;

    /// <summary>Height of a group of icons, in canvas units.</summary>
    public const float Height = 44;

    private const float IconSize = 34;

    /// <summary>
    /// Animation timings for new icons, in seconds. The icons grow one after the other in the centre of the group, and then move apart.
    /// </summary>
    private const float GrowTime = 0.2f, GrowInterval = 0.15f, FlyTime = 0.5f, FlyDelay = 1, FlyInterval = 0.2f;

    private const float MoveTime = 1, ShrinkTime = 0.3f;

    private readonly List<RectTransform> icons = [];
    private readonly PaperControls make;

    public EffectIconsController(PaperControls make, EffectSourceType kind, BattleEffectInfo info) => (this.make, Kind, Info) = (make, kind, info);

    public EffectSourceType Kind { get; }

    public BattleEffectInfo Info { get; private set; }

    /// <summary>Updates the number of turns left. Surplus icons shrink and disappear.</summary>
    public void SetTurnsLeft(int turns)
    {
        Info = Info with { TurnsLeft = turns };
        for (int i = icons.Count - 1; i >= Math.Max(0, turns); i--)
        {
            ShrinkAndDestroy(icons[i]);
            icons.RemoveAt(i);
        }

        for (int i = 0; i < icons.Count; i++) icons[i].MoveTo(GetPosition(i), MoveTime);
    }

    protected override void OnCreated()
    {
        var background = Object.Rect;
        background.SizeDelta = new(Width, Height);
        make.Paint(background, "Ground", DrawBackground, "effect", overhang: 20).Rect.Stretch();
        for (int i = 0; i < Info.TurnsLeft; i++) icons.Add(AddIcon(i));

        static void DrawBackground(Paper p, Vector2 size) =>
            CardParts.Card(p, Shape.Box(0, 0, size.X, size.Y, size.Y / 2), p.World.Tone(3.4f), 4);
    }

    private RectTransform AddIcon(int index)
    {
        var effectIcon = Info.Icon;
        var painting = make.Paint(
            Object.Rect, $"{effectIcon}",
            (p, size) => StatusEffectIcons.Draw(p, effectIcon, new(size.X / 2, size.Y / 2), size.Y * 0.45f),
            effectIcon);
        var icon = painting.Rect;
        icon.SizeDelta = new(IconSize);
        icon.LocalScale = new(0, 0, 1);
        RunDelayed(GrowInterval * index, () => icon.ScaleTo(Vector3.One, GrowTime));
        RunDelayed(FlyDelay + FlyInterval * index, () => icon.MoveTo(GetPosition(index), FlyTime));
        return icon;
    }

    /// <summary>Returns the position of an icon in the group. The icons are spread evenly across the width.</summary>
    private Vector2 GetPosition(int index) => new(Width / (Info.TurnsLeft + 1) * (index + 1) - Width / 2, 0);

    private static void ShrinkAndDestroy(RectTransform icon) => icon.ScaleTo(new(0, 0, 1), ShrinkTime, onEnd: () => icon.Object.Destroy());
}
