using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>What has befallen an archer, a group of signs for each effect: as many as it has turns left.</summary>
/// <param name="make">Of the battle's world.</param>
/// <param name="ground">Of the overlay, as wide as the window.</param>
/// <param name="right">It stands at the right player's panel, and grows to the left.</param>
public sealed class EffectsBar(PaperControls make, RectTransform ground, bool right) : Script, IDebugLogger
{
    /// <summary>Groups that stand above each other beside the panel.</summary>
    private const int Rows = 2;

    private const float Gap = 14;

    private static readonly Vector2 step = new(EffectIconsController.Width + 8, EffectIconsController.Height + 8);

    private readonly List<EffectIconsController> groups = [];
    private readonly UITooltipSpot tip = new() { Content = Explain, Direction = TooltipDirection.Top };

    /// <summary>In the order in which they came.</summary>
    public IReadOnlyList<EffectIconsController> Groups => groups;

    /// <summary>Between panel and wind there is a place for them, but not for many, and in a narrow window for none: then they stand in a row below the panel.</summary>
    private bool IsBeside
    {
        get
        {
            float room = (ground.Width - Hud.TopWide) / 2 - Hud.Wide - (right ? RoundUI.RightPanelSide : Style.Side) - Gap;
            return (groups.Count + Rows - 1) / Rows * step.X <= room;
        }
    }

    /// <summary>For the tip that explains them.</summary>
    public IReadOnlyList<BattleEffectInfo> Infos => groups.ConvertAll(static group => group.Info);

    /// <param name="kind">What has left the effect.</param>
    /// <param name="sign">Its own.</param>
    /// <param name="value">Damage or health in a turn, 0 for none.</param>
    /// <param name="tooltipText">That explains it.</param>
    /// <param name="turnsLeft">How long it lasts.</param>
    public void AddIcon(EffectSourceType kind, EffectSign sign, float value, string tooltipText, int turnsLeft)
    {
        var place = new SceneObject($"{kind}", Transform).Rect;
        groups.Add(place.Object.Add(new EffectIconsController(make, kind, new(sign, tooltipText, turnsLeft, value))));
        place.Object.Add<HitArea>();
        place.Object.Add(new Button { IsNavigable = false }).Clicked += ShowTip;
        Arrange();
    }

    public void UpdateTurnsLeft(EffectSourceType kind, int turnsLeft)
    {
        if (Find(kind) is { } group) group.SetTurnsLeft(turnsLeft);
        else this.LogDebug($"EffectBar:: Effect's icon not found {kind}", LogLevel.Warning);
    }

    public void DestroyIcon(EffectSourceType kind)
    {
        if (Find(kind) is not { } group) return;
        groups.Remove(group);
        group.Object.Destroy();
        Arrange();
    }

    protected override void OnCreated()
    {
        Object.Add(tip);
        Listen(() => ground.SizeChanged += Arrange, () => ground.SizeChanged -= Arrange);
    }

    /// <summary>Below the first column, so that it hides none of it.</summary>
    private void ShowTip() => UITooltipManager.I.ShowTooltip(tip.Id, groups[Math.Min(IsBeside ? Rows : 1, groups.Count) - 1].Object.Rect, Infos);

    /// <summary>A line for each effect.</summary>
    private static void Explain(PageMaker make, RectTransform card, object[] args)
    {
        foreach (var info in (IReadOnlyList<BattleEffectInfo>)args[0])
        {
            var line = new SceneObject($"{info.Icon}", card);
            line.Add(new HorizontalLayout { Spacing = 12, Alignment = new(0, 0.5f) });
            make.Paper.Paint(line.Rect, "Sign", (p, size) => EffectSigns.Draw(p, info.Icon, new(size.X / 2, size.Y / 2), size.Y * 0.45f), info.Icon).Rect.SizeDelta = new(34);
            TooltipContents.AddText(make, line.Rect, string.Format(Localization.Get(info.Text), info.TurnsLeft, NumberFormatHelper.Format((int)MathF.Round(info.Value))));
        }
    }

    private EffectIconsController? Find(EffectSourceType kind) => groups.Find(group => group.Kind == kind);

    private void Arrange()
    {
        int side = right ? 1 : 0, rows = IsBeside ? Rows : 1;
        var corner = IsBeside ? new Vector2(right ? -Gap : Hud.Wide + Gap, 2) : new(right ? Hud.Wide : 0, Hud.High + Gap);
        Object.Rect.Place(corner.X, corner.Y, 0, 0);
        for (int i = 0; i < groups.Count; i++)
        {
            var rect = groups[i].Object.Rect;
            rect.Pivot = new(side, 1);
            rect.Anchor(side, 1).AnchoredPosition = new Vector2(i / rows * (right ? -1 : 1), -(i % rows)) * step;
        }
    }
}
