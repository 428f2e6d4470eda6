using Kelthorn.Engine;

namespace Kelthorn.Look;

/// <summary>A small label with a number or a word on the corner of a control. Hidden while its text is empty.</summary>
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

    /// <summary>Shows a number, or hides the badge if the number is 0.</summary>
    public void Show(int count) => Text = count > 0 ? Letters.FormatNumber(count) : "";
}
