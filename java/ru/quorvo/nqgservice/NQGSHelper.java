package ru.quorvo.nqgservice;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.Map;
import java.util.function.Consumer;
import ru.quorvo.games.android.tillbrook.FrameLoop;
import ru.quorvo.games.android.tillbrook.Tillbrook;
import ru.quorvo.games.desktop.DebugLog;
import ru.quorvo.games.desktop.Device;
import ru.quorvo.games.desktop.Errands;
import ru.quorvo.games.desktop.ServerRequest;
import ru.quorvo.games.mobile.utils.Utils;

/** Game services and the store, as far as a desktop has them. */
public final class NQGSHelper {
    private static final LocalPushes pushes = new LocalPushes();
    private static final PlayMoneyStore store = new PlayMoneyStore();
    /** By which the server knows the player; empty until he is authorised. */
    private static volatile String clientId = "";

    private NQGSHelper() {}

    private static native void onNqgsAdvertisingLoaded();

    private static native void onNqgsAdvertisingFinished();

    private static native void onBannetLoadComplete();

    private static native void onBannetViewComplete(int type);

    private static native void onBannetNoAd();

    private static native void onFocusChanged();

    /** An object whose list "Promos" holds the player's promo codes. */
    private static native void serverData(String json);

    /** The news. */
    private static native void promoBanners(String json);

    private static native void createPromoCodeSuccessful(String json);

    private static native void getAllPromoCodesSuccessful(String json);

    private static native void createPromoCodeFailed(String reason);

    /** "BillingNotAvailable", or a list of products. */
    private static native void productsLoadDidFinish(String result);

    private static native void onBuyFinished(boolean success, String productId);

    // --- The player and the device ---

    /** The id is a part of the login, and stays out of the log. */
    public static void authorizeUser(String id) {
        DebugLog.write("authorizeUser");
        clientId = id;
        Errands.run(NQGSHelper::fetchPromoCodes);
    }

    public static String getOpenUDID() {
        return Device.id();
    }

    public static String getModelName() {
        return "Linux desktop";
    }

    public static String getGoogleAccountPrimary() {
        return "";
    }

    // --- Pages outside the game ---

    /** The game counts on leaving for this one and coming back, even when nothing was shown. */
    public static void openFeedbackWindow() {
        Utils.openOurUrl("/pages/feedback");
        FrameLoop.postFromOtherScreen(() -> {});
    }

    public static void openFeedbackWindowWithStrings(
            String feedback, String title, String email, String body, String send, String cancel) {
        Utils.openOurUrl("/pages/feedback?" + ServerRequest.form(Map.of(
            "feedback", feedback, "title", title, "email", email, "body", body, "send", send, "cancel", cancel)));
    }

    public static void rateItWithStrings(String title, String rate, String cancel, String feedback) {
        gotoRate();
    }

    public static void gotoRate() {
        Utils.openOurUrl("/pages/rate");
    }

    // --- Promo codes and news ---

    public static void createPromoCode(int level) {
        Errands.run(() -> askForPromoCode(level));
    }

    private static void askForPromoCode(int level) {
        try {
            String code = askServer("/promo/create", Map.of("cid", clientId, "level", Integer.toString(level)));
            FrameLoop.post(() -> createPromoCodeSuccessful(code));
        } catch (IOException failure) {
            FrameLoop.post(() -> createPromoCodeFailed("no promo codes here"));
        }
    }

    /** Some may have been used, or got on another device. */
    private static void fetchPromoCodes() {
        try {
            String codes = askServer("/promo/list", Map.of("cid", clientId));
            FrameLoop.post(() -> serverData(codes));
        } catch (IOException failure) {
            DebugLog.write("no promo codes", failure.getMessage());
        }
    }

    private static String askServer(String path, Map<String, String> fields) throws IOException {
        if (clientId.isEmpty()) throw new IOException("nobody is authorised");
        return ServerRequest.post(Tillbrook.server() + path, ServerRequest.form(fields));
    }

    /** From the file "news.json" of the home folder, if any; else the server's news. */
    public static void deliverLocalNews() {
        if (Files.exists(Device.home().resolve("news.json"))) {
            deliver("news.json", NQGSHelper::promoBanners);
        } else {
            ServerNews.fetch().ifPresent(news -> FrameLoop.post(() -> promoBanners(news)));
        }
    }

    private static void deliver(String name, Consumer<String> receiver) {
        Path file = Device.home().resolve(name);
        if (!Files.exists(file)) return;
        try {
            String text = Files.readString(file);
            FrameLoop.post(() -> receiver.accept(text));
        } catch (IOException failure) {
            System.err.println("Can't read " + file + ": " + failure.getMessage());
        }
    }

    // --- Notices while the game is away ---

    /** Due in UNIX seconds. */
    public static void addLocalPush(String text, int id, int due) {
        pushes.add(text, id, due);
    }

    public static void removeLocalPush(int id) {
        pushes.remove(id);
    }

    // --- Advertising: none ---

    public static void bannetSetTitle(String title) {}

    public static void bannetLoadData(int type) {}

    public static void bannetOpen(int type) {}

    public static void bannetClose(int type) {}

    public static void bannetRelease(int type) {}

    /** Sound and music come back with the answer. */
    public static void showNqgsAd() {
        FrameLoop.post(NQGSHelper::onNqgsAdvertisingFinished);
    }

    // --- Statistics: they stay here ---

    public static void flurryEventWithParams(String name, String keys, String values) {
        DebugLog.write("event", name, keys, values);
    }

    public static void flurryEventStartWithParams(String name, String keys, String values) {
        DebugLog.write("event start", name, keys, values);
    }

    public static void addMetric(int id, int one, int zero, int value) {
        DebugLog.write("metric", id, value);
    }

    // --- The choice not to have one's data sold ---

    /** Only where the law asks for it, which a device's properties may say. */
    public static boolean shouldShowCCPAButton() {
        return Boolean.parseBoolean(Device.remembered("ccpaApplies", "false"));
    }

    public static boolean getCurrentCCPAUserPrefrences() {
        return Boolean.parseBoolean(Device.remembered("ccpa", "false"));
    }

    public static void setUserChangedCCPAPrefrences(boolean choice) {
        Device.remember("ccpa", Boolean.toString(choice));
    }

    // --- Store: it takes play money ---

    public static boolean isGoogleBilling() {
        return true;
    }

    public static boolean isSamsungBilling() {
        return false;
    }

    /** Comes for every product before {@link #getProductInfo}, whatever the store. */
    public static void addSamsungProductPrice(String productId, double price) {
        store.setPrice(productId, price);
    }

    /** Takes ids joined with vertical bars. */
    public static void getProductInfo(String ids) {
        String result = store.describe(ids);
        FrameLoop.post(() -> productsLoadDidFinish(result));
    }

    public static void buy(String productId) {
        store.buy(productId, success -> onBuyFinished(success, productId));
    }

    static String clientId() {
        return clientId;
    }
}
