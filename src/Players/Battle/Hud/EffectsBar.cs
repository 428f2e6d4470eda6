using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Shows an archer's status effects beside or below the archer's panel. Each effect has one icon per remaining turn.</summary>
/// <param name="make">Factory for the controls.</param>
/// <param name="window">Rectangle that is as wide as the window. Used to check whether the effects fit beside the panel.</param>
/// <param name="isRight">Whether the archer is on the right. The effects are then arranged from right to left.</param>
public sealed class EffectsBar(PaperControls make, RectTransform window, bool isRight) : Script, IDebugLogger
{
    /// <summary>Maximum number of effects in a column beside the panel.</summary>
    private const int EffectsPerColumn = 2;

    /// <summary>Distance between the panel and the first effect, in canvas units.</summary>
    private const float Gap = 14;

    /// <summary>Horizontal and vertical distance from one effect to the next, in canvas units.</summary>
    private static readonly Vector2 effectSpacing = new(EffectIconsController.Width + 8, EffectIconsController.Height + 8);

    private readonly List<EffectIconsController> groups = [];
    private readonly UITooltipSpot tip = new() { Content = FillTooltip, Direction = TooltipDirection.Top };

    /// <summary>The icons of each status effect, oldest effect first.</summary>
    public IReadOnlyList<EffectIconsController> Groups => groups;

    /// <summary>Whether all effects fit between the panel and the wind indicator. Otherwise, they form a row below the panel.</summary>
    private bool IsBeside
    {
        get
        {
            float availableWidth = (window.Width - Hud.WindStripWidth) / 2 - Hud.PanelWidth - (isRight ? RoundUI.RightPanelMargin : Style.SideMargin) - Gap;
            return (groups.Count + EffectsPerColumn - 1) / EffectsPerColumn * effectSpacing.X <= availableWidth;
        }
    }

    /// <summary>Icons and descriptions of all active effects, for the tooltip.</summary>
    public IReadOnlyList<BattleEffectInfo> Infos => groups.ConvertAll(static group => group.Info);

    /// <summary>Adds the icons of a status effect.</summary>
    /// <param name="kind">Source of the effect.</param>
    /// <param name="icon">Icon of the effect.</param>
    /// <param name="value">Damage or healing per turn, or 0 if there is none.</param>
    /// <param name="tooltipText">Localisation key of the text that explains the effect.</param>
    /// <param name="turnsLeft">Number of turns until the effect ends.</param>
    public void AddIcon(EffectSourceType kind, StatusEffectIcon icon, float value, string tooltipText, int turnsLeft)
    {
        var groupRect = new SceneObject($"{kind}", Transform).Rect;
        groups.Add(groupRect.Object.Add(new EffectIconsController(make, kind, new(icon, tooltipText, turnsLeft, value))));
        groupRect.Object.Add<HitArea>();
        groupRect.Object.Add(new Button { IsNavigable = false }).Clicked += ShowTip;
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
        Listen(() => window.SizeChanged += Arrange, () => window.SizeChanged -= Arrange);
    }

    /// <summary>Shows a tooltip that explains all effects. It appears below the first column to keep the icons there visible.</summary>
    private void ShowTip()
    {
        int lowest = Math.Min(IsBeside ? EffectsPerColumn : 1, groups.Count) - 1;
        UITooltipManager.I.ShowTooltip(tip.Id, groups[lowest].Object.Rect, Infos);
    }

    /// <summary>Fills the tooltip with one line for each effect.</summary>
    private static void FillTooltip(PageMaker make, RectTransform card, object[] args)
    {
        foreach (var info in (IReadOnlyList<BattleEffectInfo>)args[0])
        {
            var line = new SceneObject($"{info.Icon}", card);
            line.Add(new HorizontalLayout { Spacing = 12, Alignment = new(0, 0.5f) });

            var icon = make.Paper.Paint(
                line.Rect, "Sign", (p, size) => StatusEffectIcons.Draw(p, info.Icon, new(size.X / 2, size.Y / 2), size.Y * 0.45f), info.Icon);
            icon.Rect.SizeDelta = new(34);

            string value = NumberFormatHelper.Format((int)MathF.Round(info.Value));
            TooltipContents.AddText(make, line.Rect, string.Format(Localization.Get(info.Text), info.TurnsLeft, value));
        }
    }

    private EffectIconsController? Find(EffectSourceType kind) => groups.Find(group => group.Kind == kind);

    private void Arrange()
    {
        int side = isRight ? 1 : 0;
        int rows = IsBeside ? EffectsPerColumn : 1;

        Vector2 corner;
        if (IsBeside) corner = new(isRight ? -Gap : Hud.PanelWidth + Gap, 2);
        else corner = new(isRight ? Hud.PanelWidth : 0, Hud.PanelHeight + Gap);

        Object.Rect.Place(corner.X, corner.Y, 0, 0);

        for (int i = 0; i < groups.Count; i++)
        {
            var rect = groups[i].Object.Rect;
            rect.Pivot = new(side, 1);
            rect.Anchor(side, 1).AnchoredPosition = new Vector2(i / rows * (isRight ? -1 : 1), -(i % rows)) * effectSpacing;
        }
    }
}
