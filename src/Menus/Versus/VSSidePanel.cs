using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>A player's flag and arrows on the versus page. The flag shows the player's name, level, strength and rating.</summary>
public sealed class VSSidePanel : UIScript
{
    private const float UnrollTime = 0.35f;
    private const float RollUpTime = 0.3f;

    /// <summary>Vertical offset of the flag while it is rolled up above the page, in canvas units.</summary>
    private const float HiddenY = 900;

    private const float ArrowTop = 938;
    private const float ArrowGap = 12;
    private const float MaxRowWidth = 580;

    /// <summary>How much a defeated player's flag is darkened, from 0 to 1.</summary>
    private const float DefeatShade = 0.3f;

    private readonly RectTransform flag, arrows;
    private readonly PageMaker make;
    private FlagValues values;
    private bool isBeaten;

    private VSSidePanel(PageMaker make, RectTransform flag, RectTransform arrows) =>
        (this.make, this.flag, this.arrows) = (make, flag, arrows);

    /// <summary>Slots of the random arrows, which the roulette reveals one by one.</summary>
    public IReadOnlyList<ArrowSlot> RandomSlots { get; private set; } = [];

    /// <summary>Creates a player's flag and arrows.</summary>
    /// <param name="make">Factory for the page elements.</param>
    /// <param name="team">Team of the player. Determines the side of the page and the colour of the flag.</param>
    /// <param name="flagParent">Parent of the flag, behind the archers.</param>
    /// <param name="arrowParent">Parent of the arrows, in front of the archers.</param>
    internal static VSSidePanel Build(PageMaker make, Team team, RectTransform flagParent, RectTransform arrowParent)
    {
        float x = team == Team.You ? DuelParts.LeftX : DuelParts.RightX;
        var flag = new SceneObject("Flag", flagParent).Rect.Place(0, 0, Style.W, Style.H);
        VSSidePanel panel = null!;

        make.Paper.Paint(flag, "Cloth", () => (x, team, panel.isBeaten), static (p, _, now) =>
        {
            p.Canvas.Translate(DuelParts.FlagWidth / 2 - now.x, 0);
            DuelParts.Banner(p, now.x, now.isBeaten ? now.team with { Color = Style.Mix(now.team.Color, p.Ink, DefeatShade) } : now.team);
            p.Grain();
        }, overhang: 100).Rect.Place(x - DuelParts.FlagWidth / 2, 0, DuelParts.FlagWidth, DuelParts.FeetY + 40);

        make.Paper.Paint(flag, "Names", () => panel.values, static (p, s, values) => values.Draw(p, s.X / 2))
            .Rect.Place(x - DuelParts.FlagWidth / 2, 0, DuelParts.FlagWidth, 200);

        var arrows = new SceneObject("Arrows", arrowParent).Rect.Place(x, ArrowTop, 0, 84);
        arrows.Pivot = new(0.5f, 1);
        arrows.Object.Add(new HorizontalLayout { Spacing = ArrowGap, Alignment = new(0.5f) });
        arrows.Object.Add(new SizeFitter { FitsWidth = true });

        return panel = flag.Object.Add(new VSSidePanel(make, flag, arrows));
    }

    /// <summary>Sets the player whose name, values and arrows are shown.</summary>
    /// <param name="player">The player's data.</param>
    /// <param name="isBeaten">Whether the player has lost the battle. If so, the flag is darker.</param>
    public void Setup(PlayerStartSyncData player, bool isBeaten = false)
    {
        this.isBeaten = isBeaten;
        values = new(player.PlayerName, player.CharLevel, player.PlayerSTR, player.PointsELO);
        SetArrows(player.Arrowheads, player.RandomArrowheads);
    }

    /// <summary>Unrolls the player's flag, or rolls it up again.</summary>
    public void ShowName(bool show)
    {
        if (show) flag.Object.SetActive(true);
        float y = show ? 0 : HiddenY;
        float seconds = show ? UnrollTime : RollUpTime;
        flag.MoveTo(new(flag.AnchoredPosition.X, y), seconds, onEnd: () => flag.Object.SetActive(show));
    }

    /// <summary>Hides the flag and the arrows immediately, without an animation.</summary>
    public void Hide()
    {
        flag.AnchoredPosition = new(flag.AnchoredPosition.X, HiddenY);
        flag.Object.SetActive(false);
        arrows.Object.SetActive(false);
    }

    public void ShowArrows(bool show) => arrows.Object.SetActive(show);

    /// <summary>Creates the slots of a player's arrows. Random arrows stay hidden until the roulette reveals them.</summary>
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
        arrows.LocalScale = new(new Vector2(MathF.Min(1, MaxRowWidth / width)), 1);
    }

    /// <summary>The player details that are shown on the flag.</summary>
    private readonly record struct FlagValues(string Name, int Level, int Strength, int Rating)
    {
        public void Draw(Paper p, float x)
        {
            if (Name is not null) DuelParts.PlayerInfo(p, x, Name, Level, Strength, Rating);
        }
    }
}
