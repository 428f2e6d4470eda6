namespace Kelthorn.Tools.Economy.Files;

/// <summary>A file of the game that follows from the model.</summary>
/// <param name="Path">Below content/, with its ending.</param>
public sealed record ContentFile(string Path, string Text)
{
    public static IEnumerable<ContentFile> All()
    {
        var settings = BotFiles.All().Concat(ArenaFiles.All()).Concat(UpgradeFiles.All()).Concat(QuestFiles.All())
            .Concat(PassFiles.All()).Concat(ParcelFiles.All()).Concat(ShopFiles.All()).Concat(OfferFiles.All()).Concat(LookFiles.All()).Concat(CalendarFiles.All()).Concat(LayoutFiles.All());
        return BattleFiles.All().Select(f => Make("Config", f)).Concat(settings.Select(f => Make("Settings", f)));
    }

    private static ContentFile Make(string folder, (string Path, object Value) file) => new($"{folder}/{file.Path}.json", Json.Text(file.Value));
}
