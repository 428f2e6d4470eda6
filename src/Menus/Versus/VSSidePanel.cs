using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>
/// Panel with one player's flag and arrows on the versus screen. The flag shows the player's name, level, strength and rating.
/// </summary>
public sealed class VSSidePanel : UIScript
{
    private const float UnrollTime = 0.35f;
    private const float RollUpTime = 0.3f;

    /// <summary>Vertical offset at which the rolled-up flag is hidden above the screen, in canvas units.</summary>
    private const float HiddenY = 900;

    private const float ArrowTop = 938;
    private const float ArrowGap = 12;

    /// <summary>How much a defeated player's flag is darkened, from 0 to 1.</summary>
    private const float DefeatShade = 0.3f;

    private readonly RectTransform flag, arrows;
    private readonly PageMaker make;
    private FlagValues values;
    private bool isBeaten;

    private VSSidePanel(PageMaker make, RectTransform flag, RectTransform arrows) =>
        (this.make, this.flag, this.arrows) = (make, flag, arrows);

    /// <summary>Slots of the player's random arrows. They show question marks until the arrow roulette reveals them one by one.</summary>
    public IReadOnlyList<ArrowSlot> RandomSlots { get; private set; } = [];

    /// <summary>Creates the panel, including the player's flag and arrow row.</summary>
    /// <param name="make">Factory for the page elements.</param>
    /// <param name="team">The player's team, which determines the side of the screen and the flag colour.</param>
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

    /// <summary>Fills the flag and the arrow slots with a player's data.</summary>
    /// <param name="player">The player's data.</param>
    /// <param name="isBeaten">Whether the player has lost the battle, which darkens the flag.</param>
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

    public void ShowArrows(bool show) => PaperMotion.Fade(arrows.Object, show);

    /// <summary>Creates the player's arrow slots. Random arrows show question marks until the roulette reveals them.</summary>
    private void SetArrows(IReadOnlyList<QuiverEntry> quiver, IReadOnlyList<QuiverEntry> random)
    {
        foreach (var slot in arrows.Children.ToArray()) slot.Object.DestroyNow();
        foreach (var arrow in quiver) ArrowSlot.Build(make, arrows).Setup(arrow.Type, arrow.Level);
        RandomSlots = [.. random.Select(arrow =>
        {
            var slot = ArrowSlot.Build(make, arrows);
            slot.Setup(arrow.Type, arrow.Level);
            slot.SetRevealed(false);
            return slot;
        })];

        // A row that is wider than the flag wouldn't fit into a narrow window.
        int count = quiver.Count + random.Count;
        float width = count * (ArrowSlot.Size + ArrowGap) - ArrowGap;
        arrows.LocalScale = new(new Vector2(MathF.Min(1, DuelParts.FlagWidth / width)), 1);
    }

    /// <summary>Player details shown on the flag.</summary>
    private readonly record struct FlagValues(string Name, int Level, int Strength, int Rating)
    {
        public void Draw(Paper p, float x)
        {
            if (Name is not null) DuelParts.PlayerInfo(p, x, Name, Level, Strength, Rating);
        }
    }
}
