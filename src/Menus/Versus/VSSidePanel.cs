using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>One player before a battle: his flag with his name, and the arrows that he brings. The flag comes down from above.</summary>
public sealed class VSSidePanel : UIScript
{
    private const float UnrollTime = 0.35f, RollUpTime = 0.3f;
    private const float Above = 900, ArrowTop = 938, ArrowGap = 12, WidestRow = 580, Dusk = 0.3f;

    private readonly RectTransform flag, arrows;
    private readonly PageMaker make;
    private Facts facts;
    private bool isBeaten;

    private VSSidePanel(PageMaker make, RectTransform flag, RectTransform arrows) =>
        (this.make, this.flag, this.arrows) = (make, flag, arrows);

    public IReadOnlyList<ArrowSlot> RandomSlots { get; private set; } = [];

    internal static VSSidePanel Build(PageMaker make, Team team, RectTransform behind, RectTransform before)
    {
        float x = team == Team.You ? DuelParts.Left : DuelParts.Right;
        var flag = new SceneObject("Flag", behind).Rect.Place(0, 0, Style.W, Style.H);
        VSSidePanel panel = null!;
        make.Paper.Paint(flag, "Cloth", () => (x, team, panel.isBeaten), static (p, _, now) =>
        {
            p.Canvas.Translate(DuelParts.Wide / 2 - now.x, 0);
            DuelParts.Banner(p, now.x, now.isBeaten ? now.team with { Color = Style.Mix(now.team.Color, p.Ink, Dusk) } : now.team);
            p.Grain();
        }, overhang: 100).Rect.Place(x - DuelParts.Wide / 2, 0, DuelParts.Wide, DuelParts.Foot + 40);
        make.Paper.Paint(flag, "Names", () => panel.facts, static (p, s, facts) => facts.Draw(p, s.X / 2))
            .Rect.Place(x - DuelParts.Wide / 2, 0, DuelParts.Wide, 200);
        var arrows = new SceneObject("Arrows", before).Rect.Place(x, ArrowTop, 0, 84);
        arrows.Pivot = new(0.5f, 1);
        arrows.Object.Add(new HorizontalLayout { Spacing = ArrowGap, Alignment = new(0.5f) });
        arrows.Object.Add(new SizeFitter { FitsWidth = true });
        return panel = flag.Object.Add(new VSSidePanel(make, flag, arrows));
    }

    /// <param name="isBeaten">His flag has lost its light.</param>
    public void Setup(PlayerStartSyncData player, bool isBeaten = false)
    {
        this.isBeaten = isBeaten;
        facts = new(player.PlayerName, player.CharLevel, player.PlayerSTR, player.PointsELO);
        SetArrows(player.Arrowheads, player.RandomArrowheads);
    }

    /// <summary>The flag unrolls, or is pulled up again.</summary>
    public void ShowName(bool show)
    {
        if (show) flag.Object.SetActive(true);
        flag.MoveTo(new(flag.AnchoredPosition.X, show ? 0 : Above), show ? UnrollTime : RollUpTime, onEnd: () => flag.Object.SetActive(show));
    }

    /// <summary>At once, for the next time.</summary>
    public void Hide()
    {
        flag.AnchoredPosition = new(flag.AnchoredPosition.X, Above);
        flag.Object.SetActive(false);
        arrows.Object.SetActive(false);
    }

    public void ShowArrows(bool show) => arrows.Object.SetActive(show);

    /// <summary>Those that were drawn for this battle stay hidden until they are revealed.</summary>
    private void SetArrows(IReadOnlyList<QuiverEntry> quiver, IReadOnlyList<QuiverEntry> random)
    {
        foreach (var slot in arrows.Children.ToArray()) slot.Object.DestroyNow();
        foreach (var arrow in quiver) ArrowSlot.Build(make, arrows).Setup(arrow.Type);
        RandomSlots = [.. random.Select(arrow =>
        {
            var slot = ArrowSlot.Build(make, arrows);
            slot.Setup(arrow.Type);
            slot.SetRevealed(false);
            return slot;
        })];
        int count = quiver.Count + random.Count;
        float width = count * (ArrowSlot.Size + ArrowGap) - ArrowGap;
        arrows.LocalScale = new(new Vector2(MathF.Min(1, WidestRow / width)), 1);
    }

    private readonly record struct Facts(string Name, int Level, int Strength, int Rating)
    {
        public void Draw(Paper p, float x)
        {
            if (Name is not null) DuelParts.Names(p, x, Name, Level, Strength, Rating);
        }
    }
}
