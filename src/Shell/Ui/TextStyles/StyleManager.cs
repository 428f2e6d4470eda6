using Kelthorn.Content;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Provides the text styles for the current language.</summary>
public sealed class StyleManager : StrictSingleton<StyleManager>
{
    public TextStyleSettings Current { get; private set; } = SettingsProvider.GetTextStyleSettings(chinese: false);

    /// <summary>
    /// Selects the text styles for a language. Existing labels keep their style until <see cref="TextStyler.ApplyStyle"/> is called.
    /// </summary>
    public void SetLanguage(LangType language) => Current = SettingsProvider.GetTextStyleSettings(language == LangType.Zh);

    protected override void OnInit()
    {
        Object.MakePersistent();
        SetLanguage(Localization.LastLanguage);
    }
}
