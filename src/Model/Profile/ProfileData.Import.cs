using System.Globalization;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Serialization;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>Before there were files, the profile was kept key by key: among the machine's preferences, and as texts in the cloud. Records are in Base64.</summary>
public sealed partial class ProfileData
{
    /// <summary>Takes over such a profile; without one the record stays as it is. A damaged value ends it, and what was read before that is kept.</summary>
    public void LoadFromPrefs()
    {
        var values = Stage.Current.Platform.Preferences;
        if (values.GetInt("IsInited") == 0) return;
        try
        {
            Import(new(values.Has, key => values.GetInt(key), key => values.GetFloat(key), key => values.GetString(key), key => values.GetInt(key) != 0));
        }
        catch (Exception error) when (error is FormatException or BadRecordException)
        {
            GameLogger.LogError($"CLEAR USER PREFS: {error}", LogChannel.Persistent);
        }
    }

    /// <exception cref="FormatException">A value is damaged.</exception>
    /// <exception cref="BadRecordException">A record is.</exception>
    public void LoadFromCloud(IReadOnlyDictionary<string, string> values)
    {
        string Get(string key) => values.GetValueOrDefault(key, "0");
        if (!bool.TryParse(Get("IsInited"), out bool isInited) || !isInited) return;
        Import(new(values.ContainsKey, key => int.Parse(Get(key), CultureInfo.InvariantCulture), key => float.Parse(Get(key), CultureInfo.InvariantCulture), Get,
            key => bool.Parse(Get(key))));
    }

    private void Import(FormerValues values)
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
        if (FlagPicture.FromPixels(Convert.FromBase64String(values.Text("FlagTexture"))) is { } flag) FlagRawTexture = flag;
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

    private sealed record FormerValues(Func<string, bool> Has, Func<string, int> Int, Func<string, float> Float, Func<string, string> Text, Func<string, bool> Bool)
    {
        public T Record<T>(string key, T absent) where T : notnull => Text(key) is "" or "0" ? absent : Convert.FromBase64String(Text(key)).FromBytes<T>();

        /// <summary>Never if it is damaged: what hangs on these dates will come right by itself.</summary>
        public DateTime Date(string key)
        {
            try { return Record(key, DateTime.MinValue); }
            catch (Exception error) when (error is FormatException or BadRecordException) { return DateTime.MinValue; }
        }
    }
}
