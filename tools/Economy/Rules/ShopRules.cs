namespace Kelthorn.Tools.Economy.Rules;

/// <summary>Checks the settings for the shop, offers, adverts and prices.</summary>
internal static class ShopRules
{
    private const int Arenas = 8;

    /// <summary>Minimum value of a special offer's contents, as a multiple of the offer's price.</summary>
    private const float MinWorth = 1.1f;

    public static IEnumerable<Rule> All(GameFiles files) =>
        Sections(files).Concat(FreeLots(files)).Concat(Cards(files)).Concat(OtherLots(files)).Concat(Looks(files)).Concat(SpecialOffers(files));

    private static IEnumerable<Rule> Sections(GameFiles files)
    {
        Node shop = files.Settings("Shop/ShopSettings");
        Node[] sections = [.. shop["sections"].Texts.Select(files.Settings)];
        string[] types = [.. sections.Select(s => s["SectionType"].Text)];
        yield return shop.Check("the section with free items comes first", types.FirstOrDefault() == "Free");
        yield return shop.Check("there is exactly one section each for free items, coins and gems",
            new[] { "Free", "Coins", "Gems" }.All(t => types.Count(type => type == t) == 1));
        foreach (Node section in sections.Where(s => s.Find("Lots") != null))
        {
            Node[] lots = section["Lots"].List;
            yield return section.Check("has at least three lots, in ascending order",
                lots.Length >= 3 && lots.Select(l => (float)l["Amount"].Amount).Ascends());
        }

        float Best(string type) => sections
            .Where(s => s["SectionType"].Text == type)
            .SelectMany(s => s["Lots"].List)
            .Max(l => (float)l["Amount"].Amount / l["Price"].Amount);
        yield return shop.Check("exchanging coins for gems and back loses coins", Best("Coins") * Best("Gems") < 1);
    }

    private static IEnumerable<Rule> FreeLots(GameFiles files)
    {
        Node free = files.Settings("Shop/Sections/Free/FreeSectionSettings");
        string[] amounts = free["lotConfig"].TextsOf("Type");
        foreach (string type in free["itemsBlock"]["Items"].TextsOf("Type"))
        {
            bool isCard = type.EndsWith("Res") && Enum.TryParse<RarityType>(type[..^"Res".Length], out _);
            yield return free.Check($"{type} is known and has an amount", isCard || amounts.Contains(type));
        }
        yield return free.Check("there are no keys, because players can't spend them", !amounts.Contains("Keys"));
        yield return new("Settings/Shop/Sections/Free/ArenaMultipliers", "every arena has a file",
            Enumerable.Range(1, Arenas).All(a => files.HasSettings($"Shop/Sections/Free/ArenaMultipliers/{a}")));
    }

    private static IEnumerable<Rule> Cards(GameFiles files)
    {
        Node free = files.Settings("Shop/Sections/Free/FreeSectionSettings");
        Node cards = files.Settings("Shop/Sections/Resources/ResourcesSectionSettings");
        int levels = files.MaxUpgradeLevel;
        foreach (Node section in new[] { free, cards })
        {
            Node[] amounts = section["resourceLotConfig"]["config"].List;
            yield return section.Check("cards have an amount at every level",
                amounts.Length == 4 && amounts.All(a => a["Amount"].Ints.Length >= levels));
        }
        yield return cards.Check("cards have a price at every level", cards["prices"].List.All(p => p["Prices"].Ints.Length >= levels));
    }

    private static IEnumerable<Rule> OtherLots(GameFiles files)
    {
        Node chests = files.Settings("Shop/Sections/Chests/ChestSectionSettings");
        int[] weights = [.. chests["_Chests"].List.Select(c => c["AmountForRandom"].Int)];
        int places = chests["NumOfLotsInSection"].Int;
        yield return chests.Check("the chests can be divided evenly between the days",
            weights.Sum() % places == 0 && weights.All(w => w <= weights.Sum() / places));

        Node adverts = files.Settings("Meta/RewardADSPopupSettings/RewardADSPopupSettings");
        yield return adverts.Check("there are four adverts", adverts["_rewardList"].List.Length == 4);
        foreach (var (name, values) in adverts.Members.Where(m => m.Key.EndsWith("Multipler")))
        {
            yield return adverts.Check($"{name} has a value for each arena", values.List.Length == Arenas);
        }
    }

    /// <summary>
    /// Checks that every special offer is worth its price at any level. Common cards lose value as the player's level rises, and some
    /// offers stay until the player buys them.
    /// </summary>
    private static IEnumerable<Rule> SpecialOffers(GameFiles files)
    {
        Node offers = files.Settings("Offers/InGameOfferManagerSettings");
        Dictionary<string, int> prices = files.Settings("Shop/ShopSettings")["offersIAPItems"].List
            .ToDictionary(lot => lot["Product"].Text, lot => lot["Price"].Int);
        Dictionary<string, float> cheapest = files.Settings("Meta/InGameCurrencyConverterSettings")["ResourceToGemsCost"].List
            .ToDictionary(cost => cost["ResType"].Text, cost => cost["CostInGems"].List.Min(gems => gems.Float));
        foreach (Node offer in offers["FirstPayAbilityCheckOffers"].List.Concat(offers["SpecialOffers"].List))
        {
            IEnumerable<Node> cards = new[] { offer.Find("MainResource") }.OfType<Node>().Concat(offer["SecondaryResources"].List);
            IEnumerable<string> looks = new[] { "Bows", "Hats", "Stickers" }.SelectMany(kind => offer.Find(kind)?.Texts ?? []);
            float worth = cards.Sum(card => card["Count"].Int * cheapest[card["ResType"].Text])
                + looks.Sum(look => CustomizationPrices.Gems[(int)CustomizationItem.Of(look).Rarity!]);
            yield return offers.Check($"{offer["Id"].Text} costs less than its contents at every level",
                worth >= MinWorth * prices[offer["PurchaseData"].Text]);
        }
    }

    private static IEnumerable<Rule> Looks(GameFiles files)
    {
        (string File, string List, string? First)[] looks =
        [
            ("HatSettings", "hats", "NoHat"), ("GlassesSettings", "glasses", "NoGlasses"), ("BeardSettings", "beards", "NoBeard"),
            ("BowSettings", "bows", "BowSimple"),
            ("StickerSettings", "stickers", null), ("EmojiSettings", "emojiList", null), ("PhraseSettings", "phrases", null),
        ];
        foreach (var (file, list, first) in looks)
        {
            Node settings = files.Settings($"Meta/Customization/{file}");
            string[] names = settings[list].TextsOf("Type");
            int[] dust = settings["dustPricesBuy"].Ints, back = settings["dustPricesSell"].Ints, gems = settings["gemsPricesBuy"].Ints;

            if (first != null) yield return settings.Check($"starts with {first}", names.FirstOrDefault() == first);
            yield return settings.Check("contains each item once", names.Distinct().Count() == names.Length);
            yield return settings.Check("has a price for each rarity", new[] { dust, back, gems }.All(p => p.Length == 4));
            yield return settings.Check("a duplicate gives less than a fifth of its price in dust", dust.Zip(back).All(p => p.Second < p.First / 5));
        }
    }
}
