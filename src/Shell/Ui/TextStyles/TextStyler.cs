using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Applies a text style to the <see cref="Label"/> on the same object.</summary>
public sealed class TextStyler : Script
{
    /// <summary>Name of the default style.</summary>
    public const string Main = "main";

    public string StyleName { get; init; } = Main;

    public void ApplyStyle()
    {
        if (!StyleManager.Exists) return;
        if (Object.Get<Label>() is not { } label)
        {
            GameLogger.LogError($"TextStyler: Failed to find TMP text component on gameObject {Name}", LogChannel.Debug);
            return;
        }

        if (StyleManager.Instance.Current.Get(StyleName) is { } style) style.Apply(label);
        else GameLogger.LogError($"TextStyler: Failed to find text style with name = {StyleName}", LogChannel.Debug);
    }

    protected override void OnCreated() => ApplyStyle();
}
