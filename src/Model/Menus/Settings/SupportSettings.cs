using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Menus;

/// <summary>Where players find help, and what they can read or write about the game. What is empty has no button.</summary>
public sealed record SupportSettings : SettingsRecord, IValidatable
{
    /// <summary>Takes reports of errors and letters; empty as long as nobody reads them.</summary>
    [JsonPropertyName("_mail")] public required string Mail { get; init; }

    /// <summary>The page on which players rate the game. Without one nobody is asked to.</summary>
    [JsonPropertyName("_ratingPage")] public required string RatingPage { get; init; }

    [JsonPropertyName("_termsPage")] public required string TermsPage { get; init; }

    [JsonPropertyName("_privacyPage")] public required string PrivacyPage { get; init; }

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        foreach (var (property, page) in new[] { (nameof(RatingPage), RatingPage), (nameof(TermsPage), TermsPage), (nameof(PrivacyPage), PrivacyPage) })
            if (page != "" && !(Uri.TryCreate(page, UriKind.Absolute, out var address) && address.Scheme == Uri.UriSchemeHttps)) yield return (property, "is no https address");
    }
}
