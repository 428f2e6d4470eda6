using Kelthorn.Engine;

namespace Kelthorn.Look;

/// <summary>A small label on the corner of a control, showing a number or a word. Hidden while its text is empty.</summary>
public sealed class PaperBadge(Label label) : Component
{
    public string Text
    {
        get => label.Text;
        set
        {
            label.Text = value;
            Object.SetActive(value != "");
        }
    }

    /// <summary>Shows a count, or hides the badge if the count is 0.</summary>
    public void Show(int count) => Text = count > 0 ? Letters.FormatNumber(count) : "";
}
