using System.Globalization;
using System.Text.RegularExpressions;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Texts;

/// <summary>Provides the game's texts in the player's language. Text keys aren't case-sensitive.</summary>
public sealed partial class Localization : SingleBehaviour<Localization>, IInitializableSystem, IDebugLogger
{
    private static readonly Dictionary<string, LangType> languageByRegion = new()
    {
        ["EN"] = LangType.En, ["RU"] = LangType.Ru, ["FR"] = LangType.Fr, ["DE"] = LangType.De, ["IT"] = LangType.It, ["PL"] = LangType.Pl,
        ["BR"] = LangType.Br, ["PT"] = LangType.Pt, ["ES"] = LangType.Es, ["TR"] = LangType.Tr, ["CN"] = LangType.Zh, ["TW"] = LangType.Zh,
        ["HK"] = LangType.Zh, ["JP"] = LangType.Ja, ["KR"] = LangType.Ko, ["BY"] = LangType.By, ["UA"] = LangType.Uk, ["IN"] = LangType.Hi,
    };

    private const string LastLanguageKey = "language";

    private readonly List<LocalizationItem> items = [];
    private Dictionary<string, string>? texts;

    /// <summary>Raised after the texts of a language have been loaded.</summary>
    public static event Action? LanguageChanged;

    public string SystemName => "Localization";

    public bool IsInitialized { get; private set; }

    /// <summary>
    /// Returns the text for a key, or the key in lower case if it has no text. Also replaces keys in square brackets within a longer text,
    /// such as "[lbl_buy] 300". The rest of that text becomes lower case.
    /// </summary>
    public static string Get(string? key)
    {
        if (string.IsNullOrEmpty(key)) return "";
        if (I.texts is null) I.LoadLanguage(ProfileManager.Profile.Lang);
        key = key.ToLowerInvariant();
        return key.Contains('[') ? Bracketed().Replace(key, part => GetValue(part.Groups[1].Value)) : GetValue(key);
    }

    /// <summary>Returns the text for a key, or the key itself if it has no text. The key must be in lower case.</summary>
    public static string GetValue(string key)
    {
        if (I.texts is { } texts && texts.TryGetValue(key, out string? text)) return text;
        I.LogDebug($"Localization:: GetValue:: Localization item {key} not found!", LogLevel.Warning);
        return key;
    }

    /// <summary>
    /// Language to use before the profile is loaded: the most recent one on this device or, on the first start, the language of the
    /// device's region. English if the device can't display that language.
    /// </summary>
    public static LangType LastLanguage => DisplayableOrEnglish(GetLastLanguage(Platform));

    private static Platform Platform => Engine.Stage.Current.Platform;

    /// <summary>
    /// Returns the language most recently used on the device, or the language of the device's region if there is none. The game may be
    /// unable to display the language, so use this only for the system's own message boxes.
    /// </summary>
    internal static LangType GetLastLanguage(Platform platform) =>
        KnownOrEnglish((LangType)platform.Preferences.GetInt(LastLanguageKey, (int)LanguageByRegion(platform)));

    /// <summary>Returns the language of the device's region, or English if the device can't display that language.</summary>
    public static LangType GetLanguageByRegion() => DisplayableOrEnglish(LanguageByRegion(Platform));

    /// <summary>
    /// Returns the culture name of a language, such as "pt-BR". Typefaces need it because some characters look different in different
    /// languages.
    /// </summary>
    public static string GetCultureName(LangType language) => language switch
    {
        LangType.Br => "pt-BR",
        LangType.By => "be",
        LangType.Zh => "zh-Hans",
        _ => language.ToString().ToLowerInvariant(),
    };

    /// <summary>
    /// Changes the language of all texts that are requested from now on. Call <see cref="RefreshItems"/> to update existing labels. Doesn't
    /// change the language in the profile.
    /// </summary>
    public void SetLanguage(LangType language) => LoadLanguage(language);

    public void LoadLanguage(LangType language)
    {
        language = KnownOrEnglish(language);
        texts = LocalizationTable.Read(ConfigProvider.GetLocalizationTable(language));
        Typefaces.Language = GetCultureName(language);
        Platform.Preferences.SetInt(LastLanguageKey, (int)language);
        LanguageChanged.Raise();
    }

    /// <summary>Registers a label to be updated by <see cref="RefreshItems"/>.</summary>
    public void AddItem(LocalizationItem item) => items.Add(item);

    public void RemoveItem(LocalizationItem item) => items.Remove(item);

    /// <summary>Updates all registered labels to the current language.</summary>
    public void RefreshItems()
    {
        foreach (var item in items.ToArray()) item.Refresh();
    }

    public void Initialize()
    {
        AnalyticsAggregator.LogOneTimeEvent(AnalyticsEventType.LocalizationInitializing);
        LoadLanguage(ProfileManager.Profile.Lang);
        IsInitialized = true;
    }

    protected override void Construct() { }

    protected override void CleanUp() { }

    private static LangType LanguageByRegion(Platform platform) => languageByRegion.GetValueOrDefault(platform.Region, LangType.En);

    /// <summary>
    /// Returns the language, or English if the device has no font for it. Otherwise, players would only see boxes and couldn't find the
    /// language setting.
    /// </summary>
    private static LangType DisplayableOrEnglish(LangType language) =>
        Letters.CanWrite(CultureInfo.GetCultureInfo(GetCultureName(language)).NativeName) ? language : LangType.En;

    /// <summary>Returns the language, or English if the game doesn't have that language.</summary>
    private static LangType KnownOrEnglish(LangType language) => Enum.IsDefined(language) && language != LangType.None ? language : LangType.En;

    [GeneratedRegex(@"\[(.*?)\]")]
    private static partial Regex Bracketed();
}
