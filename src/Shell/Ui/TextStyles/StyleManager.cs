using Kelthorn.Content;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Knows the typefaces for the language that the game speaks.</summary>
public sealed class StyleManager : StrictSingleton<StyleManager>
{
    public TextStyleSettings Current { get; private set; } = SettingsProvider.GetTextStyleSettings(chinese: false);

    /// <summary>Texts that are there already follow when their stylers are told.</summary>
    public void SetLanguage(LangType language) => Current = SettingsProvider.GetTextStyleSettings(language == LangType.Zh);

    protected override void OnInit()
    {
        Object.Keep();
        SetLanguage(Localization.LastLanguage);
    }
}
