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
/// Panel next to the player's archer that shows the result of a battle: victory or defeat, the gains and the experience bar.
/// </summary>
internal sealed class BattleResultPanel : UIScript
{
    private const float CardTop = 250;
    private const float CardHeight = 290;

    /// <summary>Height that the card loses if there are no gains to show, in canvas units.</summary>
    private const float HeightOfGains = 160;

    /// <summary>Distance from the top of the card to the centre of the numbers, in canvas units.</summary>
    private const float NumberTop = 91;

    /// <summary>Distance from the top of the card to the centre of the names, in canvas units.</summary>
    private const float NameTop = 150;

    private const float NameHeight = 40;
    private const float GainGap = 28;

    private const float BarBottom = 44;
    private const float BarHeight = 32;

    /// <summary>Space to the left and right of the experience bar, in canvas units.</summary>
    private const float BarSide = 108;

    /// <summary>Initial scale of the "level up" label and the next level's number, which then shrink to their normal size.</summary>
    private const float GrownLevel = 1.4f;

    private const float GrowTime = 0.25f;
    private const float CountTime = 0.8f;

    private readonly Parts parts;
    private BattleResult result = null!;

    /// <summary>Level that the experience bar currently shows.</summary>
    private int level;

    private BattleResultPanel(Parts parts)
    {
        this.parts = parts;
        parts.Gains[0].Place.Parent!.Object.Rect.SizeChanged += () =>
        {
            if (!IsRunning) return;

            // The layout depends on the final numbers, because they are the widest.
            ShowGains(1);
            ArrangeGains();
        };
    }

    public static BattleResultPanel Build(PageMaker make, RectTransform beside)
    {
        var root = new SceneObject("Result", beside).Rect.Stretch();
        var title = make.Text(root, "lbl_youWin", 130, make.World.Tone(0), SKTextAlign.Center);
        FillWidth(title.Rect, 45, 170);
        var card = make.Paper.Card(root);
        FillWidth(card, CardTop, CardHeight);

        Gain[] gains =
        [
            AddGain(Icon.Star, "lbl_experience", static result => result.Experience),
            AddGain(Icon.Rating, "lbl_rating", static result => result.Rating),
            AddGain(Icon.Coin, "resName_Coins", static result => result.Coins),
            AddGain(Icon.Gem, "resName_Gems", static result => result.Gems),
        ];

        var bar = make.Paper.Bar(card);
        var slot = (RectTransform)bar.Rect.Parent!;
        (slot.AnchorMin, slot.AnchorMax) = (Vector2.Zero, Vector2.UnitX);
        (slot.OffsetMin, slot.OffsetMax) = (new(BarSide, BarBottom), new(-BarSide, BarBottom + BarHeight));

        BattleResultPanel panel = null!;
        var from = AddLevel(0, () => panel.level, isReached: true);
        var to = AddLevel(1, () => panel.level + 1, isReached: false);
        return panel = root.Object.Add(new BattleResultPanel(new(title, card, gains, bar, from, to, AddLevelUpLabel())));

        Gain AddGain(Icon icon, string key, Func<BattleResult, int> amount)
        {
            var place = new SceneObject(key, card).Rect;
            place.SizeDelta = Vector2.Zero;
            var name = make.Paper.Text(place, "", 23, heavy: false, align: SKTextAlign.Center);
            LocalizationItem.Set(name, key);
            name.Wraps = false;
            name.Rect.AnchoredPosition = new(0, NumberTop - NameTop);
            return new(place, name, make.Paper.Tagged(place, icon, "0", 66), amount);
        }

        // The label lies on the bottom edge of the card, near the right corner.
        SceneObject AddLevelUpLabel()
        {
            var news = make.Paper.Paint(
                card, "NewLevel", static (p, size) => p.Fill(p.Ink, Box(0, 0, size.X, size.Y, size.Y * 0.32f)), "new level", overhang: 0);
            news.Object.Add(new HorizontalLayout { Padding = new(26, 8, 26, 10), Alignment = new(0.5f) });
            news.Object.Add(new SizeFitter { FitsWidth = true, FitsHeight = true });
            make.Text(news.Rect, "lbl_levelup", color: make.World.Tone(0));
            news.Rect.Pivot = new(1, 0.5f);
            news.Rect.Anchor(1, 0).AnchoredPosition = new(-32, -4);
            return news.Object;
        }

        Painting AddLevel(int end, Func<int> number, bool isReached)
        {
            var badge = make.Paper.Paint(card, "Level", () => (Number: number(), isReached), static (p, size, now) =>
            {
                p.Fill(now.isReached ? p.Ink : CardParts.Faint(p), Box(0, 0, size.X, size.Y, 12));
                p.Text($"{now.Number}", size.X / 2, 32, 28, now.isReached ? p.World.Tone(0) : p.Ink, SKTextAlign.Center);
            });
            badge.Rect.Anchor(end, 0).AnchoredPosition = new(end == 0 ? 62 : -62, BarBottom + BarHeight / 2);
            badge.Rect.SizeDelta = new(60, 44);
            return badge;
        }
    }

    /// <summary>
    /// Shows the panel as it is before the animations: all gains are at 0, and the experience bar is as before the battle. Values that the
    /// battle hasn't changed are left out.
    /// </summary>
    public void Begin(BattleResult result)
    {
        this.result = result;
        LocalizationItem.Set(parts.Title, result.IsWon ? "lbl_youWin" : "lbl_youLose");
        Object.SetActive(true);
        parts.News.SetActive(false);

        // The layout depends on the final numbers, because they are the widest.
        ShowGains(1);
        ArrangeGains();
        ShowGains(0);

        ShowExperience(FindStretches()[0], 0);
    }

    /// <summary>Shows the gains while they are counted up.</summary>
    /// <param name="way">Progress of the count, from 0 to 1.</param>
    public void ShowGains(float way)
    {
        foreach (var gain in parts.Gains) gain.Number.Text = Signed((int)(gain.Of(result) * way));
    }

    /// <summary>Adds coins that the player received after the result was shown. The number counts up to the new total.</summary>
    public void AddCoins(int amount)
    {
        var before = result;
        result = result with { Coins = result.Coins + amount };

        ShowGains(1);
        ArrangeGains();
        if (IsRunning) StartRoutine(Count());

        IEnumerator Count()
        {
            for (float time = 0; time < CountTime; time += Time.Delta)
            {
                foreach (var gain in parts.Gains) gain.Number.Text = Signed((int)float.Lerp(gain.Of(before), gain.Of(result), time / CountTime));
                yield return null;
            }
            ShowGains(1);
        }
    }

    /// <summary>Returns the experience gained in the battle, with one entry per level.</summary>
    public IReadOnlyList<ExperienceSpan> FindStretches()
    {
        var stretches = new List<ExperienceSpan>();
        int last = ConfigProvider.GetLevelExp().Count;
        int from = result.TotalExperience;
        int end = from + result.Experience;
        for (int level = result.Level; ; level++)
        {
            int next = level < last ? ProfileManager.GetTotalExpForLevel(level + 1) : int.MaxValue;
            stretches.Add(new(level, from, Math.Min(end, next)));
            if (end < next) return stretches;
            from = next;
        }
    }

    /// <summary>Shows the experience bar while it fills up within one level. The whole bar stands for that level.</summary>
    /// <param name="stretch">Experience gained within the level.</param>
    /// <param name="way">Progress of the animation, from 0 to 1.</param>
    public void ShowExperience(ExperienceSpan stretch, float way)
    {
        level = stretch.Level;
        float from = ProfileManager.GetTotalExpForLevel(level);
        float room = ProfileManager.GetTotalExpForLevel(level + 1) - from;

        parts.Next.Object.SetActive(level < ConfigProvider.GetLevelExp().Count);
        parts.Bar.Part = GetFraction(stretch.From + (stretch.To - stretch.From) * way);
        parts.Bar.FormerPart = GetFraction(stretch.From);

        float GetFraction(float experience) => room > 0 ? ((experience - from) / room).Saturate() : 1;
    }

    /// <summary>
    /// Shows that the player has reached the next level. Call this when the experience bar is full. Further calls do nothing.
    /// </summary>
    public void ShowNewLevel()
    {
        if (parts.News.ActiveSelf) return;

        parts.News.SetActive(true);
        foreach (var grown in new[] { parts.News.Transform, parts.Next.Transform })
        {
            grown.LocalScale = new(new Vector2(GrownLevel), 1);
            grown.ScaleTo(Vector3.One, GrowTime);
        }
    }

    /// <summary>
    /// Places the gains side by side. If one is too wide, all their numbers shrink equally. Without gains, the card is only as high as the
    /// bar needs.
    /// </summary>
    private void ArrangeGains()
    {
        var shown = parts.Gains.Where(gain => gain.Of(result) != 0).ToList();
        foreach (var gain in parts.Gains) gain.Place.Object.SetActive(shown.Contains(gain));
        parts.Card.SetHeight(shown.Count == 0 ? CardHeight - HeightOfGains : CardHeight);
        if (shown.Count == 0) return;

        float room = shown[0].Place.Parent!.Object.Rect.Width / shown.Count - GainGap;
        float scale = MathF.Min(1, room / shown.Max(static gain => gain.Number.Transform.Parent!.Object.Get<HorizontalLayout>()!.PreferredWidth));

        for (int i = 0; i < shown.Count; i++)
        {
            shown[i].Place.Anchor((i + 0.5f) / shown.Count, 1).AnchoredPosition = new(0, -NumberTop);
            shown[i].Place.LocalScale = new(new Vector2(scale), 1);
            shown[i].Name.Rect.LocalScale = new(new Vector2(1 / scale), 1);     // the names keep their size
            shown[i].Name.Rect.SizeDelta = new(room + GainGap / 2, NameHeight);
        }
    }

    private static string Signed(int amount) => amount switch { > 0 => "+", < 0 => "−", _ => "" } + NumberFormatHelper.Format(Math.Abs(amount));

    /// <summary>Makes an element as wide as its parent.</summary>
    /// <param name="rect">The element.</param>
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
    /// <param name="From">The player's total experience before the gain.</param>
    /// <param name="To">The player's total experience after the gain.</param>
    public sealed record ExperienceSpan(int Level, int From, int To);

    /// <summary>One of the amounts on the card, such as the coins won.</summary>
    /// <param name="Place">Parent of the name and the number.</param>
    /// <param name="Name">Name of the amount.</param>
    /// <param name="Number">The amount itself.</param>
    /// <param name="Of">Returns the amount from a battle result.</param>
    private sealed record Gain(RectTransform Place, Label Name, Label Number, Func<BattleResult, int> Of);

    private sealed record Parts(Label Title, RectTransform Card, IReadOnlyList<Gain> Gains, PaperBar Bar, Painting Level, Painting Next, SceneObject News);
}
