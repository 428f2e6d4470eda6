using Kelthorn.Engine;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Puts what a tooltip says onto its card, from top to bottom.</summary>
/// <param name="args">What the one who shows it has given.</param>
public delegate void TooltipContent(PageMaker make, RectTransform card, object[] args);

/// <summary>What most tooltips say.</summary>
public static class TooltipContents
{
    private const float TitleSize = 28, TextSize = 23, LineSize = 28, MaxWidth = 440, MaxLineWidth = 1100;

    /// <summary>The first argument, as it is.</summary>
    public static TooltipContent Text { get; } = static (make, card, args) => AddText(make, card, args is [string { Length: > 0 } text, ..] ? text : "No text");

    /// <summary>The text of the key that is the first argument.</summary>
    public static TooltipContent LocalizedText { get; } = static (make, card, args) =>
        AddText(make, card, args is [string { Length: > 0 } key, ..] ? Localization.Get(key) : "No localization key");

    /// <summary>Always the same.</summary>
    public static TooltipContent Key(string textKey) => (make, card, _) => AddText(make, card, Localization.Get(textKey));

    /// <summary>Always the same, large and on one line.</summary>
    public static TooltipContent Line(string textKey, string arg = "") => (make, card, _) =>
    {
        var label = make.Paper.Text(card, string.Format(Localization.Get(textKey), arg), LineSize, heavy: false);
        (label.Wraps, label.Rect.SizeDelta) = (false, new(MaxLineWidth, 2 * LineSize));
        label.Object.Add(new LayoutElement { PreferredWidth = MathF.Ceiling(label.Layout.Width) + 1 });
    };

    /// <summary>Always the same, with a title.</summary>
    public static TooltipContent Key(string titleKey, string textKey) => (make, card, _) =>
    {
        AddTitle(make, card, Localization.Get(titleKey));
        AddText(make, card, Localization.Get(textKey));
    };

    /// <summary>A text with the number in it that is the first argument.</summary>
    public static TooltipContent Number(string formatKey) => (make, card, args) => AddText(make, card, string.Format(Localization.Get(formatKey), NumberFormatHelper.Format((int)args[0])));

    /// <summary>The first argument, and if there is a second one, the level it takes.</summary>
    public static TooltipContent Reward(string levelKey) => (make, card, args) =>
    {
        if (args.Length == 0) return;
        AddTitle(make, card, $"{args[0]}");
        if (args.Length > 1) AddText(make, card, string.Format(Localization.Get(levelKey), args[1]));
    };

    public static Label AddTitle(PageMaker make, RectTransform card, string text) => Fit(make.Paper.Text(card, text, TitleSize));

    public static Label AddText(PageMaker make, RectTransform card, string text) => Fit(make.Paper.Text(card, text, TextSize, heavy: false));

    /// <summary>Long texts take several lines of about the same length, and no more room than those need.</summary>
    private static Label Fit(Label label)
    {
        label.HasEvenLines = true;
        label.Rect.SizeDelta = new(MaxWidth, 1000);
        label.Object.Add(new LayoutElement { PreferredWidth = MathF.Ceiling(label.Layout.Width) + 1 });
        return label;
    }
}
