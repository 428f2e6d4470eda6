using System.Globalization;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Serialization;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Profile;

public sealed partial class ProfileData
{
    /// <summary>
    /// Imports a profile from the machine's preferences, where the first versions of the game stored each value under its own key. Does
    /// nothing if there is none. Stops at the first damaged value and keeps the values read before it.
    /// </summary>
    public void LoadFromPrefs()
    {
        var values = Stage.Current.Platform.Preferences;
        if (values.GetInt("IsInited") == 0) return;

        try
        {
            Import(new(
                Has: values.Has,
                Int: key => values.GetInt(key),
                Float: key => values.GetFloat(key),
                Text: key => values.GetString(key),
                Bool: key => values.GetInt(key) != 0));
        }
        catch (Exception error) when (error is FormatException or BadRecordException)
        {
            GameLogger.LogError($"CLEAR USER PREFS: {error}", LogChannel.Persistent);
        }
    }

    /// <summary>
    /// Imports a profile from the old cloud format, which stored each value as text under its own key. Does nothing if the values don't
    /// contain a profile.
    /// </summary>
    /// <exception cref="FormatException">A value is damaged.</exception>
    /// <exception cref="BadRecordException">A Base64-encoded record is damaged.</exception>
    public void LoadFromCloud(IReadOnlyDictionary<string, string> values)
    {
        string Get(string key) => values.GetValueOrDefault(key, "0");
        if (!bool.TryParse(Get("IsInited"), out bool isInited) || !isInited) return;
        Import(new(
            Has: values.ContainsKey,
            Int: key => int.Parse(Get(key), CultureInfo.InvariantCulture),
            Float: key => float.Parse(Get(key), CultureInfo.InvariantCulture),
            Text: Get,
            Bool: key => bool.Parse(Get(key))));
    }

    private void Import(LegacyValues values)
    {
        IsInited = true;
        SaveTime = values.Date("SaveTime");
        if (values.Has("PlayerUUID")) PlayerUUID = values.Text("PlayerUUID");
        PlayerName = values.Text("PlayerName");

        TargetFPS = values.Int("TargetFPS");
        IsTutorCompleted = values.Bool("IsTutorCompleted");
        CurrentTutorStep = values.Int("CurrentTutorStep");

        PlayerLevel = values.Int("PlayerLevel");
        PlayerLevelReward = values.Int("PlayerLevelReward");
        PlayerExp = values.Int("PlayerExp");
        BowLevel = values.Int("BowLevel");
        QuiverLevel = values.Int("QuiverLevel");
        ShieldLevel = values.Int("ShieldLevel");
        FlagLevel = values.Int("FlagLevel");
        ForceLevel = values.Int("ForceLevel");
        HeartLevel = values.Int("HeartLevel");

        ArrowLevels = values.Record("ArrowheadLevels", ArrowLevels);
        ResourcesValue = values.Record("ResourcesValue", ResourcesValue);
        GiftParams = values.Record("GiftParams", GiftParams);
        NewGifts = values.Record("NewGifts", NewGifts);
        GiftResPregeneratedStack = values.Record("GiftResPregeneratedStack", GiftResPregeneratedStack);
        ChestValues = values.Record("ChestValues", ChestValues ?? []);

        if (FlagPicture.FromPixels(Convert.FromBase64String(values.Text("FlagTexture"))) is { } flag)
            FlagRawTexture = flag;
        StickerPositions = values.Record("StickerPositions", StickerPositions);
        QuiverSlots = values.Record("QuiverSlots", QuiverSlots);

        RoyalQuestLastReset = values.Date("RoyalQuestLastReset");
        CurRoyalGiftAmount = values.Int("CurRoyalGiftAmount");
        CurRoyalGiftProgress = values.Int("CurRoyalQuestProgress");
        ScheduleEventsData = values.Record("ScheduleEventsData", ScheduleEventsData);
        GiftRewardedVideoLastReset = values.Date("GiftRewardedVideoLastReset");

        CurrentBow = values.Record("CurrentBow", CurrentBow);
        OpenedBows = values.Record("OpenedBows", OpenedBows);
        UnlockedBows = values.Record("UnlockedBows", UnlockedBows);
        NewBows = values.Record("NewBows", NewBows);
        OpenedHats = values.Record("OpenedHats", OpenedHats);
        UnlockedHats = values.Record("UnlockedHats", UnlockedHats);
        NewHats = values.Record("NewHats", NewHats);
        CurrentHat = values.Record("CurrentHat", CurrentHat);
        CurrentGlasses = values.Record("CurrentGlasses", CurrentGlasses);
        CurrentBeard = values.Record("CurrentBeard", CurrentBeard);
        OpenedStickers = values.Record("OpenedStickers", OpenedStickers);
        UnlockedStickers = values.Record("UnlockedStickers", UnlockedStickers);
        NewStickers = values.Record("NewStickers", NewStickers);

        OpenedArenas = values.Record("OpenedArenas", OpenedArenas);
        OpenedMaps = values.Record("OpenedMaps", OpenedMaps);
        NumOfPlayedBattles = values.Int("NumOfPlayedBattles");
        WinResults = values.Record("WinResults", WinResults);
        _pointsELO = values.Has("PointsELO") ? values.Int("PointsELO") : SettingsProvider.GetMatchMakingSettings().GetStartEloPoints(NumOfPlayedBattles);
        Lang = (LangType)values.Int("Lang");
        RndBotNames = values.Record("RndBotNames", RndBotNames);
        CurrentBotName = values.Int("CurrentBotName");
        HintStack = values.Record("HintStack", HintStack ?? []);
        CreatedUser = values.Record("CreatedUser", CreatedUser);
        ExtraTime = values.Float("ExtraTime");
    }

    /// <summary>Functions that read the values of an old profile by key and convert them to the given type.</summary>
    private sealed record LegacyValues(
        Func<string, bool> Has, Func<string, int> Int, Func<string, float> Float, Func<string, string> Text, Func<string, bool> Bool)
    {
        /// <summary>Reads a Base64-encoded record. Returns <paramref name="defaultValue"/> if there is no value under this key.</summary>
        public T Record<T>(string key, T defaultValue) where T : notnull =>
            Text(key) is "" or "0" ? defaultValue : Convert.FromBase64String(Text(key)).FromBytes<T>();

        /// <summary>
        /// Reads a date. Returns <see cref="DateTime.MinValue"/> if it is damaged, which is harmless: everything that depends on these
        /// dates corrects itself.
        /// </summary>
        public DateTime Date(string key)
        {
            try { return Record(key, DateTime.MinValue); }
            catch (Exception error) when (error is FormatException or BadRecordException) { return DateTime.MinValue; }
        }
    }
}
