using System.Collections;
using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Menus;

/// <summary>
/// Panel next to the player's archer that shows the result of a battle: victory or defeat, the gains (such as coins and rating) and the
/// experience bar.
/// </summary>
internal sealed class BattleResultPanel : UIScript
{
    private const float CardTop = 250;
    private const float CardHeight = 290;

    /// <summary>
    /// Height of the card section that shows the gains (such as coins and rating), in canvas units. Without gains, the card is shorter by
    /// this height.
    /// </summary>
    private const float GainsHeight = 160;

    /// <summary>Distance from the top of the card to the centre of the gained amounts, in canvas units.</summary>
    private const float NumberOffset = 91;

    /// <summary>Distance from the top of the card to the centre of the labels below the gained amounts, in canvas units.</summary>
    private const float NameOffset = 150;

    private const float NameHeight = 40;
    private const float GainGap = 28;

    private const float BarBottom = 44;
    private const float BarHeight = 32;

    /// <summary>Margin on the left and right of the experience bar, in canvas units.</summary>
    private const float BarMargin = 108;

    /// <summary>Initial scale of the "level up" label and the next level's badge, which then shrink to their normal size.</summary>
    private const float NewLevelScale = 1.4f;

    private const float NewLevelTime = 0.25f;
    private const float CountTime = 0.8f;

    private readonly Parts parts;
    private BattleResult result = null!;

    /// <summary>Level whose progress the experience bar currently shows.</summary>
    private int level;

    private BattleResultPanel(Parts parts)
    {
        this.parts = parts;
        parts.Gains[0].Container.Parent!.Object.Rect.SizeChanged += () =>
        {
            if (!IsRunning) return;

            // The layout depends on the final numbers, because they are the widest.
            ShowGains(1);
            ArrangeGains();
        };
    }

    public static BattleResultPanel Build(PageMaker make, RectTransform parent)
    {
        var root = new SceneObject("Result", parent).Rect.Stretch();
        var title = make.Text(root, "lbl_youWin", 130, make.World.Tone(0), SKTextAlign.Center);
        FillWidth(title.Rect, 45, 170);
        var card = make.Paper.Card(root);
        FillWidth(card, CardTop, CardHeight);

        Gain[] gains =
        [
            AddGain(Icon.Star, "lbl_experience", static result => result.Experience),
            AddGain(Icon.Rating, "lbl_rating", static result => result.RatingChange),
            AddGain(Icon.Coin, "resName_Coins", static result => result.Coins),
            AddGain(Icon.Gem, "resName_Gems", static result => result.Gems),
        ];

        var bar = make.Paper.Bar(card);
        var slot = (RectTransform)bar.Rect.Parent!;
        (slot.AnchorMin, slot.AnchorMax) = (Vector2.Zero, Vector2.UnitX);
        (slot.OffsetMin, slot.OffsetMax) = (new(BarMargin, BarBottom), new(-BarMargin, BarBottom + BarHeight));

        BattleResultPanel panel = null!;
        var currentLevel = AddLevel(0, () => panel.level, isReached: true);
        var nextLevel = AddLevel(1, () => panel.level + 1, isReached: false);
        return panel = root.Object.Add(new BattleResultPanel(new(title, card, gains, bar, currentLevel, nextLevel, AddLevelUpLabel())));

        Gain AddGain(Icon icon, string key, Func<BattleResult, int> getAmount)
        {
            var container = new SceneObject(key, card).Rect;
            container.SizeDelta = Vector2.Zero;
            var name = make.Paper.Text(container, "", 23, heavy: false, align: SKTextAlign.Center);
            LocalizationItem.Set(name, key);
            name.Wraps = false;
            name.Rect.AnchoredPosition = new(0, NumberOffset - NameOffset);
            return new(container, name, make.Paper.IconLabel(container, icon, "0", 66), getAmount);
        }

        // The label sits on the bottom edge of the card, near the right corner.
        SceneObject AddLevelUpLabel()
        {
            var label = make.Paper.Paint(
                card, "NewLevel", static (p, size) => p.Fill(p.Ink, Box(0, 0, size.X, size.Y, size.Y * 0.32f)), "new level", overhang: 0);
            label.Object.Add(new HorizontalLayout { Padding = new(26, 8, 26, 10), Alignment = new(0.5f) });
            label.Object.Add(new SizeFitter { FitsWidth = true, FitsHeight = true });
            make.Text(label.Rect, "lbl_levelup", color: make.World.Tone(0));
            label.Rect.Pivot = new(1, 0.5f);
            label.Rect.Anchor(1, 0).AnchoredPosition = new(-32, -4);
            return label.Object;
        }

        Painting AddLevel(int end, Func<int> number, bool isReached)
        {
            var badge = make.Paper.Paint(card, "Level", () => (Number: number(), isReached), static (p, size, now) =>
            {
                p.Fill(now.isReached ? p.Ink : CardParts.GetDisabledColor(p), Box(0, 0, size.X, size.Y, 12));
                p.Text($"{now.Number}", size.X / 2, 32, 28, now.isReached ? p.World.Tone(0) : p.Ink, SKTextAlign.Center);
            });
            badge.Rect.Anchor(end, 0).AnchoredPosition = new(end == 0 ? 62 : -62, BarBottom + BarHeight / 2);
            badge.Rect.SizeDelta = new(60, 44);
            return badge;
        }
    }

    /// <summary>
    /// Opens the panel in its state before the animations, with all gains at 0 and the experience bar as it was before the battle. Hides
    /// values that the battle hasn't changed.
    /// </summary>
    public void Begin(BattleResult result)
    {
        this.result = result;
        LocalizationItem.Set(parts.Title, result.IsWon ? "lbl_youWin" : "lbl_youLose");
        Object.SetActive(true);
        parts.LevelUpLabel.SetActive(false);

        // The layout depends on the final numbers, because they are the widest.
        ShowGains(1);
        ArrangeGains();
        ShowGains(0);

        ShowExperience(GetExperienceSpans()[0], 0);
    }

    /// <summary>Shows the gains at the given point of the animation that counts them up from 0.</summary>
    /// <param name="progress">Progress of the animation, from 0 to 1.</param>
    public void ShowGains(float progress)
    {
        foreach (var gain in parts.Gains) gain.Number.Text = Signed((int)(gain.GetAmount(result) * progress));
    }

    /// <summary>Adds coins that the player received after the result was shown. The displayed amount counts up to the new total.</summary>
    public void AddCoins(int amount)
    {
        var previousResult = result;
        result = result with { Coins = result.Coins + amount };

        ShowGains(1);
        ArrangeGains();
        if (IsRunning) StartRoutine(Count());

        IEnumerator Count()
        {
            for (float time = 0; time < CountTime; time += Time.Delta)
            {
                foreach (var gain in parts.Gains)
                {
                    float amount = float.Lerp(gain.GetAmount(previousResult), gain.GetAmount(result), time / CountTime);
                    gain.Number.Text = Signed((int)amount);
                }
                yield return null;
            }
            ShowGains(1);
        }
    }

    /// <summary>Splits the experience gained in the battle into one entry per level.</summary>
    public IReadOnlyList<ExperienceSpan> GetExperienceSpans()
    {
        var spans = new List<ExperienceSpan>();
        int maxLevel = ConfigProvider.GetLevelExp().Count;
        int spanStart = result.TotalExperienceBefore;
        int end = spanStart + result.Experience;
        for (int level = result.LevelBefore; ; level++)
        {
            int nextLevelStart = level < maxLevel ? ProfileManager.GetTotalExpForLevel(level + 1) : int.MaxValue;
            spans.Add(new(level, spanStart, Math.Min(end, nextLevelStart)));
            if (end < nextLevelStart) return spans;
            spanStart = nextLevelStart;
        }
    }

    /// <summary>Shows the experience bar at the given point of its filling animation. The bar covers a single level.</summary>
    /// <param name="span">Experience gained within the level.</param>
    /// <param name="progress">Progress of the animation, from 0 to 1.</param>
    public void ShowExperience(ExperienceSpan span, float progress)
    {
        level = span.Level;
        float levelStart = ProfileManager.GetTotalExpForLevel(level);
        float levelLength = ProfileManager.GetTotalExpForLevel(level + 1) - levelStart;

        parts.NextLevelBadge.Object.SetActive(level < ConfigProvider.GetLevelExp().Count);
        parts.Bar.Fraction = GetFraction(span.From + (span.To - span.From) * progress);
        parts.Bar.PreviousFraction = GetFraction(span.From);

        float GetFraction(float experience) => levelLength > 0 ? ((experience - levelStart) / levelLength).Saturate() : 1;
    }

    /// <summary>
    /// Animates the "level up" label and the next level's badge. Call this when the experience bar is full. Repeated calls do nothing.
    /// </summary>
    public void ShowNewLevel()
    {
        if (parts.LevelUpLabel.ActiveSelf) return;

        PaperMotion.Fade(parts.LevelUpLabel, show: true);
        foreach (var element in new[] { parts.LevelUpLabel.Transform, parts.NextLevelBadge.Transform })
        {
            element.LocalScale = new(new Vector2(NewLevelScale), 1);
            element.ScaleTo(Vector3.One, NewLevelTime);
        }
    }

    /// <summary>
    /// Arranges the gains side by side. If one is too wide, all numbers shrink equally. Without gains, the card shrinks to fit the
    /// experience bar.
    /// </summary>
    private void ArrangeGains()
    {
        var visibleGains = parts.Gains.Where(gain => gain.GetAmount(result) != 0).ToList();
        foreach (var gain in parts.Gains) gain.Container.Object.SetActive(visibleGains.Contains(gain));
        parts.Card.SetHeight(visibleGains.Count == 0 ? CardHeight - GainsHeight : CardHeight);
        if (visibleGains.Count == 0) return;

        float gainWidth = visibleGains[0].Container.Parent!.Object.Rect.Width / visibleGains.Count - GainGap;
        float scale = MathF.Min(1, gainWidth / visibleGains.Max(static gain => gain.Number.Transform.Parent!.Object.Get<HorizontalLayout>()!.PreferredWidth));

        for (int i = 0; i < visibleGains.Count; i++)
        {
            visibleGains[i].Container.Anchor((i + 0.5f) / visibleGains.Count, 1).AnchoredPosition = new(0, -NumberOffset);
            visibleGains[i].Container.LocalScale = new(new Vector2(scale), 1);
            visibleGains[i].Name.Rect.LocalScale = new(new Vector2(1 / scale), 1); // the names keep their size
            visibleGains[i].Name.Rect.SizeDelta = new(gainWidth + GainGap / 2, NameHeight);
        }
    }

    private static string Signed(int amount) => amount switch { > 0 => "+", < 0 => "−", _ => "" } + NumberFormatHelper.Format(Math.Abs(amount));

    /// <summary>Stretches an element across its parent's width.</summary>
    /// <param name="rect">Element to stretch.</param>
    /// <param name="top">Distance from the top of the parent, in canvas units.</param>
    /// <param name="height">Height of the element, in canvas units.</param>
    private static void FillWidth(RectTransform rect, float top, float height)
    {
        (rect.AnchorMin, rect.AnchorMax) = (new(0, 1), Vector2.One);
        rect.Pivot = new(0.5f, 1);
        rect.AnchoredPosition = new(0, -top);
        rect.SizeDelta = new(0, height);
    }

    /// <summary>Experience gained within one level.</summary>
    /// <param name="Level">The level.</param>
    /// <param name="From">The player's total experience at the start of this span.</param>
    /// <param name="To">The player's total experience at the end of this span.</param>
    public sealed record ExperienceSpan(int Level, int From, int To);

    /// <summary>Display of one gain on the card, such as the coins won.</summary>
    /// <param name="Container">Parent of the name and the number.</param>
    /// <param name="Name">Label with the name of the gain.</param>
    /// <param name="Number">Label with the amount.</param>
    /// <param name="GetAmount">Returns the amount from a battle result.</param>
    private sealed record Gain(RectTransform Container, Label Name, Label Number, Func<BattleResult, int> GetAmount);

    private sealed record Parts(
        Label Title, RectTransform Card,
        IReadOnlyList<Gain> Gains,
        PaperBar Bar, Painting LevelBadge, Painting NextLevelBadge,
        SceneObject LevelUpLabel);
}
