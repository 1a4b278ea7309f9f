package app.marnu;

import android.content.ActivityNotFoundException;
import android.content.Intent;
import android.net.Uri;
import android.webkit.WebResourceRequest;
import android.webkit.WebResourceResponse;
import android.webkit.WebView;
import com.getcapacitor.Bridge;
import com.getcapacitor.BridgeWebViewClient;
import java.io.ByteArrayInputStream;

/**
 * The app's page has the service's origin, for the service may refuse all others. The app answers only for its own files,
 * and opens the service's pages in the browser: in its own place, they could read what the phone keeps for it.
 */
class PageClient extends BridgeWebViewClient {

    private final Bridge bridge;

    PageClient(Bridge bridge) {
        super(bridge);
        this.bridge = bridge;
    }

    @Override
    public boolean shouldOverrideUrlLoading(WebView view, WebResourceRequest request) {
        Uri url = request.getUrl();
        if (isApp(url) || !"https".equals(url.getScheme())) return super.shouldOverrideUrlLoading(view, request);
        try {
            bridge.getContext().startActivity(new Intent(Intent.ACTION_VIEW, url));
        } catch (ActivityNotFoundException error) {
            // A phone without a browser opens nothing.
        }
        return true;
    }

    @Override
    public WebResourceResponse shouldInterceptRequest(WebView view, WebResourceRequest request) {
        Uri url = request.getUrl();
        // A form that is sent isn't offered to `shouldOverrideUrlLoading`.
        if (request.isForMainFrame() && !isApp(url)) return nothing();
        // A `data:` address has no path.
        String path = url.getPath();
        boolean isOwn = path != null && (path.equals("/") || path.startsWith("/assets/"));
        if (isOwn) return super.shouldInterceptRequest(view, request);
        // Nor may a page of the service come into the frame of an installed app.
        return isPage(request) && url.toString().startsWith(bridge.getAppUrl() + "/") ? nothing() : null;
    }

    private static boolean isPage(WebResourceRequest request) {
        String types = request.getRequestHeaders().get("Accept");
        return types != null && types.contains("text/html");
    }

    /** Keeps the page that is there. */
    private static WebResourceResponse nothing() {
        return new WebResourceResponse(null, null, 204, "No Content", null, new ByteArrayInputStream(new byte[0]));
    }

    private boolean isApp(Uri url) {
        return url.toString().equals(bridge.getAppUrl() + "/");
    }
}
