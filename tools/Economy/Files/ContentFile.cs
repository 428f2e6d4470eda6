namespace Kelthorn.Tools.Economy.Files;

/// <summary>A content file that this tool generates.</summary>
/// <param name="Path">Path relative to the content folder, including the file extension.</param>
/// <param name="Text">Contents of the file.</param>
public sealed record ContentFile(string Path, string Text)
{
    public static IEnumerable<ContentFile> All()
    {
        IEnumerable<(string, object)> settings =
        [
            .. BotFiles.All(),
            .. ArenaFiles.All(),
            .. UpgradeFiles.All(),
            .. QuestFiles.All(),
            .. PassFiles.All(),
            .. RewardFiles.All(),
            .. ShopFiles.All(),
            .. OfferFiles.All(),
            .. CustomizationFiles.All(),
            .. CalendarFiles.All(),
            .. LayoutFiles.All(),
        ];

        return BattleFiles.All().Select(f => Make("Config", f)).Concat(settings.Select(f => Make("Settings", f)));
    }

    private static ContentFile Make(string folder, (string Path, object Value) file) => new($"{folder}/{file.Path}.json", Json.Text(file.Value));
}
