using Kelthorn.Engine;

namespace Kelthorn.Look;

/// <summary>A number or a word that hangs on a corner. Without a text it is gone.</summary>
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

    /// <summary>So many; gone at 0.</summary>
    public void Show(int count) => Text = count > 0 ? Letters.Number(count) : "";
}
