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
/// <param name="ground">Rectangle that is as wide as the window. Used to check whether the effects fit beside the panel.</param>
/// <param name="right">Whether the archer is on the right. The effects are then arranged from right to left.</param>
public sealed class EffectsBar(PaperControls make, RectTransform ground, bool right) : Script, IDebugLogger
{
    /// <summary>Number of effects in a column beside the panel.</summary>
    private const int Rows = 2;

    /// <summary>Distance between the panel and the first effect, in canvas units.</summary>
    private const float Gap = 14;

    /// <summary>Horizontal and vertical distance from one effect to the next, in canvas units.</summary>
    private static readonly Vector2 step = new(EffectIconsController.Width + 8, EffectIconsController.Height + 8);

    private readonly List<EffectIconsController> groups = [];
    private readonly UITooltipSpot tip = new() { Content = Explain, Direction = TooltipDirection.Top };

    /// <summary>The icons of each status effect, oldest effect first.</summary>
    public IReadOnlyList<EffectIconsController> Groups => groups;

    /// <summary>Whether all effects fit between the panel and the wind strip. Otherwise, they form a row below the panel.</summary>
    private bool IsBeside
    {
        get
        {
            float room = (ground.Width - Hud.TopWide) / 2 - Hud.Wide - (right ? RoundUI.RightPanelSide : Style.Side) - Gap;
            return (groups.Count + Rows - 1) / Rows * step.X <= room;
        }
    }

    /// <summary>The tooltip content for all effects.</summary>
    public IReadOnlyList<BattleEffectInfo> Infos => groups.ConvertAll(static group => group.Info);

    /// <summary>Adds the icons of a status effect.</summary>
    /// <param name="kind">Source of the effect.</param>
    /// <param name="sign">Icon of the effect.</param>
    /// <param name="value">Damage or healing per turn, or 0 if there is none.</param>
    /// <param name="tooltipText">Localisation key of the text that explains the effect.</param>
    /// <param name="turnsLeft">Number of turns until the effect ends.</param>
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

    /// <summary>Explains all effects in a tooltip. It appears below the first column, so that it doesn't cover any icons there.</summary>
    private void ShowTip()
    {
        int lowest = Math.Min(IsBeside ? Rows : 1, groups.Count) - 1;
        UITooltipManager.I.ShowTooltip(tip.Id, groups[lowest].Object.Rect, Infos);
    }

    /// <summary>Adds a line for each effect to the tooltip.</summary>
    private static void Explain(PageMaker make, RectTransform card, object[] args)
    {
        foreach (var info in (IReadOnlyList<BattleEffectInfo>)args[0])
        {
            var line = new SceneObject($"{info.Icon}", card);
            line.Add(new HorizontalLayout { Spacing = 12, Alignment = new(0, 0.5f) });

            var icon = make.Paper.Paint(
                line.Rect, "Sign", (p, size) => EffectSigns.Draw(p, info.Icon, new(size.X / 2, size.Y / 2), size.Y * 0.45f), info.Icon);
            icon.Rect.SizeDelta = new(34);

            string value = NumberFormatHelper.Format((int)MathF.Round(info.Value));
            TooltipContents.AddText(make, line.Rect, string.Format(Localization.Get(info.Text), info.TurnsLeft, value));
        }
    }

    private EffectIconsController? Find(EffectSourceType kind) => groups.Find(group => group.Kind == kind);

    private void Arrange()
    {
        int side = right ? 1 : 0;
        int rows = IsBeside ? Rows : 1;

        Vector2 corner;
        if (IsBeside) corner = new(right ? -Gap : Hud.Wide + Gap, 2);
        else corner = new(right ? Hud.Wide : 0, Hud.High + Gap);

        Object.Rect.Place(corner.X, corner.Y, 0, 0);

        for (int i = 0; i < groups.Count; i++)
        {
            var rect = groups[i].Object.Rect;
            rect.Pivot = new(side, 1);
            rect.Anchor(side, 1).AnchoredPosition = new Vector2(i / rows * (right ? -1 : 1), -(i % rows)) * step;
        }
    }
}
