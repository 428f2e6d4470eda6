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

/// <summary>What a battle has changed, on a card beside the player.</summary>
internal sealed class BattleResultPanel : UIScript
{
    private const float CardTop = 250, CardHeight = 290, NumberTop = 91, NameTop = 150, BarTop = 214, BarHeight = 32, BarSide = 108;
    private const float GrownLevel = 1.4f, GrowTime = 0.25f;

    private readonly Parts parts;
    private BattleResult result = null!;
    private int level;

    private BattleResultPanel(Parts parts) => this.parts = parts;

    public static BattleResultPanel Build(PageMaker make, RectTransform beside)
    {
        var root = new SceneObject("Result", beside).Rect.Stretch();
        var title = make.Text(root, "lbl_youWin", 130, make.World.Tone(0), SKTextAlign.Center);
        FillWidth(title.Rect, 45, 170);
        var card = make.Paper.Card(root);
        FillWidth(card, CardTop, CardHeight);
        Label rating = AddGain(0, Icon.Rating, "lbl_rating"), coins = AddGain(1, Icon.Coin, "resName_Coins"), gems = AddGain(2, Icon.Gem, "resName_Gems");

        var bar = make.Paper.Bar(card);
        var slot = (RectTransform)bar.Rect.Parent!;
        FillWidth(slot, BarTop, BarHeight);
        (slot.OffsetMin, slot.OffsetMax) = (slot.OffsetMin with { X = BarSide }, slot.OffsetMax with { X = -BarSide });
        BattleResultPanel panel = null!;
        var from = AddLevel(0, () => panel.level, isReached: true);
        var to = AddLevel(1, () => panel.level + 1, isReached: false);
        return panel = root.Object.Add(new BattleResultPanel(new(title, rating, coins, gems, bar, from, to)));

        Label AddGain(int column, Icon icon, string key)
        {
            var place = new SceneObject(key, card).Rect;
            place.Anchor((column + 0.5f) / 3, 1).AnchoredPosition = new(0, -NumberTop);
            place.SizeDelta = Vector2.Zero;
            var name = make.Paper.Text(place, "", 23, heavy: false, align: SKTextAlign.Center);
            LocalizationItem.Set(name, key);
            name.Wraps = false;
            name.Rect.SizeDelta = new(250, 40);
            name.Rect.AnchoredPosition = new(0, NumberTop - NameTop);
            return make.Paper.Tagged(place, icon, "0", 66);
        }

        Painting AddLevel(int end, Func<int> number, bool isReached)
        {
            var badge = make.Paper.Paint(card, "Level", (p, size) =>
            {
                p.Fill(isReached ? p.Ink : Look.Parts.Faint(p), Box(0, 0, size.X, size.Y, 12));
                p.Text($"{number()}", size.X / 2, 32, 28, isReached ? p.World.Tone(0) : p.Ink, SKTextAlign.Center);
            }, state: () => number(), overhang: 0);
            badge.Rect.Anchor(end, 1).AnchoredPosition = new(end == 0 ? 62 : -62, -(BarTop + BarHeight / 2));
            badge.Rect.SizeDelta = new(60, 44);
            return badge;
        }
    }

    /// <summary>As it was before the battle.</summary>
    public void Begin(BattleResult result)
    {
        this.result = result;
        level = result.Level;
        LocalizationItem.Set(parts.Title, result.IsWon ? "lbl_youWin" : "lbl_youLose");
        Object.SetActive(true);
        ShowGains(0);
        ShowExperience(0);
    }

    /// <param name="way">From 0 to 1.</param>
    public void ShowGains(float way)
    {
        parts.Rating.Text = Signed(result.Rating);
        parts.Coins.Text = Signed(result.Coins);
        parts.Gems.Text = Signed(result.Gems);

        string Signed(int amount)
        {
            int shown = (int)(amount * way);
            return shown switch { > 0 => "+", < 0 => "−", _ => "" } + NumberFormatHelper.Format(Math.Abs(shown));
        }
    }

    /// <summary>The bar begins anew with each level that is reached on the way.</summary>
    /// <inheritdoc cref="ShowGains"/>
    public void ShowExperience(float way)
    {
        int shown = result.TotalExperience + (int)(result.Experience * way), last = ConfigProvider.GetLevelExp().Count;
        int reached = result.Level;
        while (reached < last && shown >= ProfileManager.GetTotalExpForLevel(reached + 1)) reached++;
        if (reached > level) Grow();
        level = reached;
        float from = ProfileManager.GetTotalExpForLevel(level), room = ProfileManager.GetTotalExpForLevel(level + 1) - from;
        parts.Next.Object.SetActive(level < last);
        parts.Bar.Part = room > 0 ? ((shown - from) / room).Saturate() : 1;
        parts.Bar.FormerPart = room > 0 ? ((result.TotalExperience - from) / room).Saturate() : 0;
    }

    private static void FillWidth(RectTransform rect, float top, float height)
    {
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (new(0, 1), Vector2.One, new(0.5f, 1));
        (rect.AnchoredPosition, rect.SizeDelta) = (new(0, -top), new(0, height));
    }

    private void Grow()
    {
        parts.Level.Transform.LocalScale = new(new Vector2(GrownLevel), 1);
        parts.Level.Transform.ScaleTo(Vector3.One, GrowTime);
    }

    private sealed record Parts(Label Title, Label Rating, Label Coins, Label Gems, PaperBar Bar, Painting Level, Painting Next);
}
