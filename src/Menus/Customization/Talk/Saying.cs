using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;

namespace Kelthorn.Customization;

/// <summary>What a card says: a mood that stands still, or a phrase.</summary>
internal sealed class Saying(Painting mood, Label words)
{
    /// <summary>Of a mood in its square: its middle, and half its size.</summary>
    private const float MoodX = 0.48f, MoodY = 0.57f, MoodHalf = 0.5f;

    private string shown = "";

    /// <param name="right">Room for what else lies on the card.</param>
    public static Saying Build(PageMaker make, RectTransform card, float size, float left, float right)
    {
        Saying? saying = null;
        var mood = make.Paper.Paint(card, "Mood", () => saying!.shown, static (p, s, shown) =>
        {
            p.Canvas.ClipPath(Shape.Box(0, 0, s.X, s.Y, Style.Round), antialias: true);
            DrawMood(p, shown, s.X, 0);
        }, "mood", overhang: 0);
        mood.Rect.Stretch();
        var words = make.Paper.Text(card, "", size);
        words.Rect.Stretch(left, 6, right, 6);
        return saying = new(mood, words);
    }

    /// <param name="side">Of its square, from whose corner it is drawn.</param>
    public static void DrawMood(Paper p, string name, float side, float time) =>
        Items.Emoji.First(emoji => emoji.Name == name).Draw(p, Shape.P(side * MoodX, side * MoodY), side * MoodHalf, time, Team.You);

    public void Show(CustomizationItemData? item)
    {
        bool isMood = item is EmojiData;
        if (isMood) shown = item!.Name;
        mood.Object.SetActive(isMood);
        words.Text = item is PhraseData ? item.GetLocalizedName() : "";
    }
}
