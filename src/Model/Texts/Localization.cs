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

/// <summary>All texts of the game in the player's language, by keys whose case doesn't matter.</summary>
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

    /// <summary>All texts are other ones now.</summary>
    public static event Action? LanguageChanged;

    public string SystemName => "Localization";

    public bool IsInitialized { get; private set; }

    /// <summary>
    /// The text of a key. Keys in square brackets are replaced within the text round them: "[lbl_buy] 300". A key without a text is given back as it is.
    /// </summary>
    public static string Get(string? key)
    {
        if (string.IsNullOrEmpty(key)) return "";
        if (I.texts is null) I.LoadLanguage(ProfileManager.Profile.Lang);
        key = key.ToLowerInvariant();
        return key.Contains('[') ? Bracketed().Replace(key, part => GetValue(part.Groups[1].Value)) : GetValue(key);
    }

    /// <summary>The text of a key in lower case.</summary>
    public static string GetValue(string key)
    {
        if (I.texts is { } texts && texts.TryGetValue(key, out string? text)) return text;
        I.LogDebug($"Localization:: GetValue:: Localization item {key} not found!", LogLevel.Warning);
        return key;
    }

    /// <summary>What the game spoke last on this machine, for the time until the player's profile is there.</summary>
    public static LangType LastLanguage => Writable(LanguageOf(Platform));

    private static Platform Platform => Engine.Stage.Current.Platform;

    /// <summary>What a machine's system speaks: for its own message boxes, which need none of the game's letters.</summary>
    internal static LangType LanguageOf(Platform machine) => Known((LangType)machine.Preferences.GetInt(LastLanguageKey, (int)LanguageByRegion(machine)));

    /// <summary>What people speak where this machine is set up.</summary>
    public static LangType GetLanguageByRegion() => Writable(LanguageByRegion(Platform));

    /// <summary>The language's usual short name, by which letters are chosen that look different from country to country.</summary>
    public static string CultureOf(LangType language) => language switch
    {
        LangType.Br => "pt-BR",
        LangType.By => "be",
        LangType.Zh => "zh-Hans",
        _ => language.ToString().ToLowerInvariant(),
    };

    /// <summary>From now on all new texts are in this language. The profile remembers another one until it is told.</summary>
    public void SetLanguage(LangType language) => LoadLanguage(language);

    public void LoadLanguage(LangType language)
    {
        language = Known(language);
        texts = LocalizationTable.Read(ConfigProvider.GetLocalizationTable(language));
        Typefaces.Language = CultureOf(language);
        Platform.Preferences.SetInt(LastLanguageKey, (int)language);
        LanguageChanged.Raise();
    }

    public void AddItem(LocalizationItem item) => items.Add(item);

    public void RemoveItem(LocalizationItem item) => items.Remove(item);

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

    private static LangType LanguageByRegion(Platform machine) => languageByRegion.GetValueOrDefault(machine.Region, LangType.En);

    /// <summary>English, if the machine lacks the letters: nobody finds the way to his language through a page of boxes.</summary>
    private static LangType Writable(LangType language) => Letters.CanWrite(CultureInfo.GetCultureInfo(CultureOf(language)).NativeName) ? language : LangType.En;

    private static LangType Known(LangType language) => Enum.IsDefined(language) && language != LangType.None ? language : LangType.En;

    [GeneratedRegex(@"\[(.*?)\]")]
    private static partial Regex Bracketed();
}
