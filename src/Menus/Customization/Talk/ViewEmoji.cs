using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>The archer's speech bubble in the wardrobe, which shows an animated emoji or a phrase.</summary>
internal sealed class ViewEmoji : UIScript
{
    /// <summary>Tip of the bubble's tail, measured from the top left corner of the <see cref="WardrobeStage"/>.</summary>
    private const float TailX = 520, TailY = 394;

    /// <summary>Left and bottom edges of the bubble's card, measured from the top left corner of the <see cref="WardrobeStage"/>.</summary>
    private const float Left = 610, Foot = 406;

    private const float MoodSize = 290, Overhang = 110;
    private const float WordSize = 66, SmallestWords = 28, WordsWide = 414, WordsHigh = 176, Side = 48, Over = 34;
    private const string ShowTrigger = "OpenAnim", HideTrigger = "CloseAnim";

    private readonly Painting card;
    private readonly Sketch mood;
    private readonly Label words;
    private readonly Animator animator;
    private string shown = "";
    private float since;

    private ViewEmoji(Painting card, Sketch mood, Label words, Animator animator)
    {
        (this.card, this.mood, this.words, this.animator) = (card, mood, words, animator);
        mood.Drawer = (canvas, size) =>
        {
            using var paper = new Paper(canvas, PaperWorld.Camp);

            // An emoji may extend beyond every edge except the bottom one.
            canvas.ClipRect(new(-Overhang, -Overhang, size.X + Overhang, size.Y));
            Saying.DrawMood(paper, shown, size.X, Time.Now - since);
        };
        animator.Ended += trigger =>
        {
            if (trigger == HideTrigger && !IsShown) Object.SetActive(false);
        };
    }

    public bool IsShown { get; private set; }

    public static ViewEmoji Build(PageMaker make, RectTransform stage)
    {
        var tail = new SceneObject("Says", stage);
        tail.Rect.Anchor(0, 1).AnchoredPosition = new(TailX, -TailY);
        tail.Rect.SizeDelta = default;

        var card = make.Paper.Paint(tail.Rect, "Card", static (p, s) => Bubble.Beside(p, s.X, s.Y, Team.You), "large bubble", overhang: Overhang);
        card.Rect.Pivot = default;
        card.Rect.AnchoredPosition = new(Left - TailX, TailY - Foot);
        var mood = new SceneObject("Mood", card.Rect).Add(new Sketch { Drawer = static (_, _) => { }, Overhang = Overhang });
        mood.Rect.Stretch();

        var words = make.Paper.Text(card.Rect, "", WordSize);
        words.MinFontSize = SmallestWords;
        words.Rect.Pivot = new(0, 0.5f);
        words.Rect.Anchor(0, 0.5f).AnchoredPosition = new(Side, 0);
        words.Rect.SizeDelta = new(WordsWide, WordsHigh);

        tail.SetActive(false);
        return tail.Add(new ViewEmoji(card, mood, words, PaperMotion.Tip(tail.Rect, ShowTrigger, HideTrigger)));
    }

    public void Show(CustomizationItemData item)
    {
        bool isMood = item is EmojiData;
        if (isMood) shown = item.Name;
        since = Time.Now;
        mood.Object.SetActive(isMood);
        words.Text = isMood ? "" : item.GetLocalizedName();
        card.Rect.SizeDelta = isMood
            ? new(MoodSize)
            : new(MathF.Ceiling(words.Layout.Width) + 2 * Side, MathF.Ceiling(words.Layout.Height) + 2 * Over);

        IsShown = true;
        Object.SetActive(true);
        animator.SetTrigger(ShowTrigger);
    }

    public void Hide()
    {
        if (!IsShown) return;
        IsShown = false;
        animator.SetTrigger(HideTrigger);
    }
}
