using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>The archer's speech bubble in the wardrobe, which shows an animated emoji or a phrase.</summary>
internal sealed class ViewEmoji : UIScript
{
    /// <summary>
    /// Position of the tip of the bubble's tail, in local units from the top left corner of the <see cref="WardrobeStage"/>; y points down.
    /// </summary>
    private const float TailX = 520, TailY = 394;

    /// <summary>
    /// Left and bottom edges of the bubble's card, in local units from the top left corner of the <see cref="WardrobeStage"/>; y points
    /// down.
    /// </summary>
    private const float Left = 610, Bottom = 406;

    private const float EmojiSize = 290, Overhang = 110;
    private const float TextSize = 66, MinTextSize = 28, MaxTextWidth = 414, MaxTextHeight = 176, TextMarginX = 48, TextMarginY = 34;
    private const string ShowTrigger = "OpenAnim", HideTrigger = "CloseAnim";

    private readonly Painting card;
    private readonly Sketch emojiSketch;
    private readonly Label label;
    private readonly Animator animator;
    private string emojiName = "";
    private float startTime;

    private ViewEmoji(Painting card, Sketch emojiSketch, Label label, Animator animator)
    {
        (this.card, this.emojiSketch, this.label, this.animator) = (card, emojiSketch, label, animator);
        emojiSketch.Drawer = (canvas, size) =>
        {
            using var paper = new Paper(canvas, PaperWorld.Camp);

            // An emoji may extend beyond every edge except the bottom one.
            canvas.ClipRect(new(-Overhang, -Overhang, size.X + Overhang, size.Y));
            ChatItemView.DrawEmoji(paper, emojiName, size.X, Time.Now - startTime);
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

        var card = make.Paper.Paint(tail.Rect, "Card", static (p, s) => Bubble.DrawLargeBubble(p, s.X, s.Y, Team.You), "large bubble", overhang: Overhang);
        card.Rect.Pivot = default;
        card.Rect.AnchoredPosition = new(Left - TailX, TailY - Bottom);
        var emojiSketch = new SceneObject("Mood", card.Rect).Add(new Sketch { Drawer = static (_, _) => { }, Overhang = Overhang });
        emojiSketch.Rect.Stretch();

        var label = make.Paper.Text(card.Rect, "", TextSize);
        label.MinFontSize = MinTextSize;
        label.Rect.Pivot = new(0, 0.5f);
        label.Rect.Anchor(0, 0.5f).AnchoredPosition = new(TextMarginX, 0);
        label.Rect.SizeDelta = new(MaxTextWidth, MaxTextHeight);

        tail.SetActive(false);
        return tail.Add(new ViewEmoji(card, emojiSketch, label, PaperMotion.Tip(tail.Rect, ShowTrigger, HideTrigger)));
    }

    public void Show(CustomizationItemData item)
    {
        bool isEmoji = item is EmojiData;
        if (isEmoji) emojiName = item.Name;
        startTime = Time.Now;
        emojiSketch.Object.SetActive(isEmoji);
        label.Text = isEmoji ? "" : item.GetLocalizedName();
        card.Rect.SizeDelta = isEmoji
            ? new(EmojiSize)
            : new(MathF.Ceiling(label.Layout.Width) + 2 * TextMarginX, MathF.Ceiling(label.Layout.Height) + 2 * TextMarginY);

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
